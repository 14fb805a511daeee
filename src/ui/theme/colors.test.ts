import { ACCENT_VARIANTS, getThemeColors, isAccentVariant, isVanguardEdition, mix, withAlpha } from './colors';

describe('getThemeColors', () => {
  it('gives the same object for the same theme', () => {
    expect(getThemeColors('dark')).toBe(getThemeColors('dark', 'velmarin'));
    expect(getThemeColors('light', 'vanguard-aqua', 'vanguard-aqua')).toBe(getThemeColors('light', 'vanguard-aqua'));
    expect(getThemeColors('light', 'velmarin', 'vanguard-teal')).toBe(
      getThemeColors('light', 'velmarin', 'vanguard-teal'),
    );
  });

  it('changes only the accent roles inside a scope', () => {
    expect(getThemeColors('dark', 'vanguard-violet', 'velmarin')).toEqual({
      ...getThemeColors('dark', 'vanguard-violet'),
      accentVariant: 'velmarin',
      accent: '#FF762C',
      toggleOn: '#FF762C',
      layerBand: '#644F42',
      layerBandBorder: '#6C584B',
      progressPulse: '#FFCD6F',
    });
  });

  it('holds only colours that every drawing library reads', () => {
    for (const scheme of ['dark', 'light'] as const) {
      for (const accent of ACCENT_VARIANTS) {
        const { scheme: _scheme, accentVariant: _variant, ...colours } = getThemeColors(scheme, accent);
        for (const value of Object.values(colours)) {
          expect(String(value)).toMatch(/^(#[0-9A-F]{6}|rgba\(\d+,\d+,\d+,[\d.]+\)|0\.\d+)$/);
        }
      }
    }
  });
});

it.each([
  ['velmarin', true, false],
  ['vanguard-teal', true, true],
  ['Vanguard-teal', false, false],
  [undefined, false, false],
])('knows whether %s is an accent and a special edition', (value, accent, edition) => {
  expect([isAccentVariant(value), isVanguardEdition(value)]).toEqual([accent, edition]);
});

it.each([
  ['#000000', '#FFFFFF', 0.5, '#808080'],
  ['#2A2928', '#FF762C', 0.3, '#6A4029'],
  ['#232221', '#FF762C', 0.08, '#352922'],
  ['#abcdef', '#000000', 0, '#ABCDEF'],
])('mixes %s towards %s by %s', (from, to, amount, mixed) => {
  expect(mix(from, to, amount)).toBe(mixed);
});

it('writes a colour with its opacity', () => {
  expect(withAlpha('#FF762C', 0.5)).toBe('rgba(255,118,44,0.5)');
  expect(withAlpha('#000000', 1)).toBe('rgba(0,0,0,1)');
});
