/*
 * Pins down how a material code turns into a name and a record of facts, and when two codes count
 * as compatible. Codes are read from the beginning, so a partly known code still gets the name of
 * the part that is recognised.
 */
import {
  getMaterialDataByCode,
  isMaterialCompatible,
  resolveMaterialCodeName,
  resolveMaterialDisplayName,
} from './materials';

// An unknown colour falls back to the family name, and surplus characters at the end are ignored.
// Letter case matters: a lower-case code comes back unchanged.
test.each([
  ['VMEVGR05', 'Everyday Grey V5'],
  ['VMEVSD01', 'Everyday Sand'],
  ['VMEVZZ99', 'Everyday'],
  ['VMEVGR0', 'Everyday Grey'],
  ['VMEVGR0501', 'Everyday Grey V5'],
  ['VMSCCL', 'Splint Comfort'],
  ['VMGU02', 'Drill Guide V2'],
  ['VMXPGR', 'Experimental Grey'],
  ['vmevgr05', 'vmevgr05'],
  ['ZZ', 'ZZ'],
  ['VM', 'VM'],
  ['', ''],
  [null, ''],
])('names the code %p "%s"', (code, name) => {
  expect(resolveMaterialCodeName(code)).toBe(name);
});

test('takes each fact from the longest beginning that has it', () => {
  expect(getMaterialDataByCode('VMEVGR05')).toMatchObject({
    code: 'VMEVGR05',
    owner: 'Velmarin',
    technology: 'SLA',
    base_color: '#8C9196',
    badge_link: 'droplet_grey',
    is_grouped: true,
  });
  expect(getMaterialDataByCode('ZZTOP')).toEqual({ code: 'ZZTOP', flags: [] });
});

// The same flag appears twice because repeats are kept.
test('gathers the handling flags of family and variant', () => {
  expect(getMaterialDataByCode('VMRGGR02').flags).toEqual(['MODERATELY_AGGRESSIVE', 'MODERATELY_AGGRESSIVE']);
});

// `toBe` compares identity, so callers share one object.
test('gives the same record for the same code', () => {
  expect(getMaterialDataByCode('VMEVGR05')).toBe(getMaterialDataByCode('VMEVGR05'));
});

test('prefers the name that the source gives, then the catalogue, then the code', () => {
  expect(resolveMaterialDisplayName('VMEVGR05', 'My grey')).toBe('My grey');
  // An empty name counts as no name.
  expect(resolveMaterialDisplayName('VMEVGR05', '')).toBe('Everyday Grey V5');
  expect(resolveMaterialDisplayName('ZZ', null)).toBe('ZZ');
  expect(resolveMaterialDisplayName('', null)).toBeNull();
  expect(resolveMaterialCodeName('', 'Unnamed')).toBe('Unnamed');
});

// A missing code on either side does not rule out a match.
test.each([
  ['VMEVGR05', 'VMEVGR05', true],
  ['VMEVGR05', 'VMEVGR04', false],
  ['VMEVGR05', null, true],
  ['', 'VMEVGR05', true],
])('%p with %p: compatible %p', (a, b, compatible) => {
  expect(isMaterialCompatible(a, b)).toBe(compatible);
});
