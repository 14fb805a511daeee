/*
 * Checks which texts a printer error code yields in each language, and where the printer keeps the
 * word. The first half looks only at which of title, message and confirmationMessage are null and
 * at the inputs that give no translation at all. The second half passes in what the printer said
 * and checks where those words land in the German text. German is the sample language there, so a
 * change to the wording in de can break these patterns.
 */
import { de } from './de';
import { getPrinterErrorTranslation } from './getPrinterErrorTranslation';

/**
 * Asks for one visible character, so null, an empty text and mere spaces all fail, while
 * translators stay free to reword.
 */
const TEXT = expect.stringMatching(/\S/);

test.each<[string, number, object]>([
  ['a title and a message', 0x01010001, { title: TEXT, message: TEXT, confirmationMessage: null }],
  [
    'what may follow, where the error can be ignored',
    0x0106000a,
    { title: TEXT, message: TEXT, confirmationMessage: TEXT },
  ],
  ['no message where the printer says more', 0x01670001, { title: TEXT, message: null, confirmationMessage: null }],
  ['no message for a build platform that is not detected', 0x08110002, { title: TEXT, message: null }],
  ['no title for an interrupted print', 0x01d00004, { title: null, message: TEXT, confirmationMessage: null }],
  ['no title where only the printer knows it', 0x01e20003, { title: null, message: TEXT }],
])('has %s, in every language but English', (_what, code, texts) => {
  // English is left out because it has no table: the result would be null for every code.
  const languages = ['de', 'es', 'fr', 'it', 'ja', 'zh'];
  expect(languages.map((language) => getPrinterErrorTranslation(code, language))).toEqual(
    languages.map(() => expect.objectContaining(texts)),
  );
});

test('tells the two families of printers apart where an area has another meaning', () => {
  const title = (code: number) => getPrinterErrorTranslation(code, 'de')?.title;
  // The same digits 16 mean differing resins after 01 but the fan of the light unit after 08,
  // where the resins have 18.
  expect([title(0x01160001), title(0x08180001)]).toEqual([de.resinMismatch.title, de.resinMismatch.title]);
  expect(title(0x08160001)).toBe(de.lightEngineFan.title);
});

test.each<[string, number | null, string | undefined]>([
  ['no code', null, 'de'],
  ['the code 0', 0, 'de'],
  ['an unknown family', 0x05010001, 'de'],
  ['a number after the last of its area', 0x01010041, 'de'],
  ['a number that one family leaves out', 0x08010040, 'de'],
  ['English', 0x01010001, 'en'],
  ['no language', 0x01010001, undefined],
  ['an empty language', 0x01010001, ''],
  ['a language that we lack', 0x01010001, 'pt-BR'],
  ['the name of something else', 0x01010001, 'constructor'],
])('leaves the word to the printer for %s', (_what, code, language) => {
  expect(getPrinterErrorTranslation(code, language)).toBeNull();
});

test('takes a language with its region', () => {
  const german = getPrinterErrorTranslation(0x01010001, 'de');
  // Without this check two nulls would equal a third, and the comparison below would pass with no
  // translation at all.
  expect(german).not.toBeNull();
  expect(['DE-at', 'de_CH'].map((language) => getPrinterErrorTranslation(0x01010001, language))).toEqual([
    german,
    german,
  ]);
});

const SAID = {
  title: 'Cartridge empty',
  message: 'Insert a full cartridge of Everyday Grey V5 to go on printing.',
  confirmationMessage: 'The tank will be locked to this resin.',
};
/**
 * The title has no end mark, so the code under test adds the full stop before it joins the two:
 * "Cartridge empty. Insert a full …".
 */
const WORDS = `${SAID.title}. ${SAID.message}`;

test.each<[string, number, Partial<typeof SAID>, RegExp | string]>([
  [
    'instead of the way to its screen',
    0x0106000a,
    SAID,
    /^Der Resintank .* erreicht\.\n\nDer Drucker meldet: „WORDS“$/,
  ],
  ['before what helps when it stays', 0x01050001, SAID, /ein Problem\.\n\nDer Drucker meldet: „WORDS“\n\nBleibt das/],
  ['alone, where we know nothing', 0x01120001, SAID, /^Der Drucker meldet: „WORDS“$/],
  ['without the title that stands above', 0x01d00004, SAID, new RegExp(`: „${SAID.message}“$`)],
  ['not at all, where our text is exact', 0x010b0001, SAID, de.coverOpen.message],
  [
    'not at all, where it sent none',
    0x0106000a,
    { title: SAID.title, message: '' },
    /erreicht\. Was .* Touchscreen des Druckers\.$/,
  ],
])('what the printer says of the cause stands %s', (_where, code, said, expected) => {
  // Shortens the quoted text so that the patterns stay readable. Where the title is left out,
  // WORDS does not occur and the message stays as it is.
  const message = getPrinterErrorTranslation(code, 'de', said)?.message?.replace(WORDS, 'WORDS');
  expect(message).toEqual(typeof expected === 'string' ? expected : expect.stringMatching(expected));
});

test("the printer's own warning comes before ours", () => {
  expect(getPrinterErrorTranslation(0x0106000a, 'de', SAID)?.confirmationMessage).toBe(
    `Der Drucker meldet: „${SAID.confirmationMessage}“\n\n${de.tankOrCartridge.ifIgnored}`,
  );
});
