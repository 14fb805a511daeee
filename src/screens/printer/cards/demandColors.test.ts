/*
 * Checks that danger text reaches a contrast of 4.5 to 1 on its tinted card, in both themes and on
 * both grounds that cards use. The helpers compute relative luminance and contrast ratio as WCAG
 * defines them.
 */
import { getThemeColors, type ThemeColors } from '../../../ui/theme/colors';
import { cardTextColor, demandColors } from './demandColors';

function luminance(color: string): number {
  // The offsets skip the leading # and expect six hex digits.
  const [red, green, blue] = [1, 3, 5].map((at) => {
    const share = parseInt(color.slice(at, at + 2), 16) / 255;
    return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
  }) as [number, number, number];
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

function contrast(one: string, other: string): number {
  // Sorted so that the ratio is at least 1; black and white give 1.05 / 0.05 = 21.
  const [dark, light] = [luminance(one), luminance(other)].sort((a, b) => a - b) as [number, number];
  return (light + 0.05) / (dark + 0.05);
}

it.each(['light', 'dark'] as const)('what a card demands can be read on its tint: %s', (scheme) => {
  const colors: ThemeColors = getThemeColors(scheme);
  for (const ground of [colors.background, colors.s3]) {
    const { backgroundColor } = demandColors(colors, 'danger', ground);
    expect(contrast(cardTextColor(colors, 'danger'), backgroundColor)).toBeGreaterThanOrEqual(4.5);
  }
});
