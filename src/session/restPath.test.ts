import { restPath } from './restPath';

it('makes one segment of every outside value', () => {
  const serial = 'A/../../users?x#y';
  expect(restPath`/skyhub/v1/my/printers/${serial}/prints/${12}/`).toBe(
    '/skyhub/v1/my/printers/A%2F..%2F..%2Fusers%3Fx%23y/prints/12/',
  );
  expect(restPath`/skyhub/v1/my/user/`).toBe('/skyhub/v1/my/user/');
});

it.each(['', '.', '..'])('refuses "%s" as a segment', (value) => {
  expect(() => restPath`/printers/${value}/`).toThrow('cannot be a segment');
});
