/*
 * Gathers the exported query keys of this folder's modules and checks that readRemembered has a
 * reader for each, so a key left out of its table fails here.
 */
import { readdirSync } from 'node:fs';

import { readRemembered } from './remembered';

it('knows how to read again what is stored of every resource', () => {
  // Letters alone before the extension, which leaves out the tests.
  const files = readdirSync(__dirname).filter((name) => /^[a-z]+\.tsx?$/i.test(name));
  const keys = files
    .flatMap((name) => Object.entries(require(`./${name}`) as Record<string, unknown>))
    .filter(([name]) => name.endsWith('_KEY'))
    .map(([, key]) => key as string[]);
  // Without this, finding no keys would let the loop pass unnoticed.
  expect(keys.length).toBeGreaterThan(3);
  for (const key of keys) {
    // Replies differ in form, so one readable sample is enough.
    const samples = [[], { results: [] }, { user: { id: 1 } }].map((data) => readRemembered(key, data));
    expect([key, samples.some((read) => read !== undefined)]).toEqual([key, true]);
    expect(readRemembered(key, '<html>Welcome to the hotel</html>')).toBeUndefined();
  }
});
