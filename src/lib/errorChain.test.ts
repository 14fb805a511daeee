import { errorChainHasName } from './errorChain';

const named = (name: string, cause?: unknown) => Object.assign(new Error('x', { cause }), { name });
const circle = named('Outer');
circle.cause = named('Inner', circle);

test.each([
  ['the error itself', named('Wanted'), true],
  ['a cause of its cause', named('A', named('B', named('Wanted'))), true],
  ['a thrown text', 'Wanted', false],
  ['a cause that is no error', named('A', { name: 'Wanted' }), false],
  ['a circle of causes', circle, false],
])('looks for the name in %s', (_case, error, found) => {
  expect(errorChainHasName(error, new Set(['Wanted']))).toBe(found);
});
