import { de } from './de';
import { en } from './en';
import { es } from './es';
import { fr } from './fr';
import { it as italian } from './it';
import { ja } from './ja';
import { zh } from './zh';

type TextTree = { readonly [key: string]: string | TextTree };

const NAMES = /Velmarin|Tavo Mobile|Tavo Nook|Vanguard Edition|Vendora|Layerly/g;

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
    names: [...new Set(text.match(NAMES))].sort(),
  };
}

const englishTexts = flatten(en);
const englishForms = new Map(englishTexts.map(([key, text]) => [key, formOf(text)]));

/** What no text holds, once its placeholders and tags are out of it. */
const STRAY = /^\s|\s$|^$|[{}]|<\/?\w/;

const HALF_WIDTH = /[(),:;!?"]/;
/** Punctuation of other languages. */
const FOREIGN: Record<string, RegExp> = {
  German: /["”]/,
  Spanish: /"/,
  Italian: /"/,
  French: /[^\u00a0][:;!?»]|«[^\u00a0]/,
  Japanese: HALF_WIDTH,
  Chinese: HALF_WIDTH,
};

test.each<[string, TextTree]>([
  ['English', en],
  ['German', de],
  ['Spanish', es],
  ['French', fr],
  ['Italian', italian],
  ['Japanese', ja],
  ['Chinese', zh],
])('%s texts keep the form of the English ones, and the punctuation of their language', (language, table) => {
  const faults = flatten(table).flatMap(([key, text]) => {
    const plain = text.replace(/\{\{[a-zA-Z]+\}\}/g, '#').replace(/<(policy|n)>([^<>]+)<\/\1>/g, '$2');
    const isWellFormed = !STRAY.test(plain) && !FOREIGN[language]?.test(plain);
    return isWellFormed && JSON.stringify(formOf(text)) === JSON.stringify(englishForms.get(key))
      ? []
      : [{ key, text }];
  });
  expect(faults).toEqual([]);
});

test('a text that depends on a number has both of its forms', () => {
  const stems = (ending: string) =>
    englishTexts.flatMap(([key]) => (key.endsWith(ending) ? [key.slice(0, -ending.length)] : []));
  expect(stems('_one')).toEqual(stems('_other'));
});
