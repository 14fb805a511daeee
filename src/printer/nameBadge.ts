import type { ThemeScheme } from '../ui/theme/colors';

const NAME_COLORS: Record<ThemeScheme, readonly string[]> = {
  light: ['#EED9FF', '#DAEAFF', '#FFEDD7', '#E3FFFD', '#E0FFED', '#FFE9D8', '#FFDBF8', '#E9FFE3', '#FFE3E3', '#F7FFD9'],
  dark: ['#3A2948', '#2D374E', '#4E402D', '#263F42', '#2C4C39', '#463127', '#573254', '#374628', '#462828', '#474829'],
};

/** The name alone decides, so a printer keeps its colour on every device. */
export function nameColor(name: string, scheme: ThemeScheme): string {
  let hash = 0;
  for (let index = 0; index < name.length; index++) {
    hash = (Math.imul(hash, 31) + name.charCodeAt(index)) >>> 0;
  }
  const colors = NAME_COLORS[scheme];
  return colors[hash % colors.length]!;
}

/** The first two capitals from A to Z, or the first two characters of a name that has fewer. */
export function initials(name: string): string {
  const capitals = name.match(/[A-Z]/g) ?? [];
  if (capitals.length >= 2) {
    return capitals.slice(0, 2).join('');
  }
  // Two code units can cut the second character in half, which no face can draw.
  return name
    .slice(0, 2)
    .replace(/[\uD800-\uDBFF]$/, '')
    .toUpperCase();
}
