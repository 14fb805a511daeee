import { de } from './de';
import { en } from './en';
import { es } from './es';
import { fr } from './fr';
import { it as italian } from './it';
import { ja } from './ja';
import { zh } from './zh';

type TextTree = { [key: string]: string | TextTree };

function flatten(tree: TextTree, path = ''): [key: string, text: string][] {
  return Object.entries(tree).flatMap(([name, value]): [string, string][] =>
    typeof value === 'string' ? [[path + name, value]] : flatten(value, `${path}${name}.`),
  );
}

/** What a text must have in common with the same text in any other language. */
function formOf(text: string) {
  return {
    placeholders: (text.match(/\{\{.*?\}\}/g) ?? []).sort(),
    tags: text.match(/<\/?\w+>(\d+\.(?=<))?/g) ?? [],
    lineBreaks: text.split('\n').length - 1,
    empty: text.trim() === '',
  };
}

const englishForms = Object.fromEntries(flatten(en).map(([key, text]) => [key, formOf(text)]));

test.each<[string, TextTree]>([
  ['German', de as TextTree],
  ['Spanish', es as TextTree],
  ['French', fr as TextTree],
  ['Italian', italian as TextTree],
  ['Japanese', ja as TextTree],
  ['Chinese', zh as TextTree],
])('%s texts have the placeholders, tags, plural forms and line breaks of the English ones', (_language, table) => {
  const texts = flatten(table);
  const keys = new Set(texts.map(([key]) => key));

  expect(Object.fromEntries(texts.map(([key, text]) => [key, formOf(text)]))).toEqual(
    Object.fromEntries(texts.map(([key]) => [key, englishForms[key]])),
  );
  for (const key of keys) {
    if (key.endsWith('_one')) expect(keys).toContain(key.replace(/_one$/, '_other'));
    if (key.endsWith('_other')) expect(keys).toContain(key.replace(/_other$/, '_one'));
  }
});

test('English texts hold only well-formed placeholders, tags in pairs and both forms of a plural', () => {
  for (const [key, text] of flatten(en)) {
    const rest = text.replace(/\{\{[a-zA-Z]+\}\}/g, '').replace(/<(policy|n)>[^<>]+<\/\1>/g, '');
    expect([key, rest]).toEqual([key, expect.not.stringMatching(/[{}]|<\/?\w/)]);
    expect([key, text.trim()]).toEqual([key, text]);
    if (key.endsWith('_one')) expect(englishForms).toHaveProperty([key.replace(/_one$/, '_other')]);
  }
});
