import { mix, type ThemeColors } from '../../../ui/theme/colors';

/** How much a part of the printer needs the user: it is wrong, or only to be confirmed. */
export type Demand = 'danger' | 'warning' | null;

export type CardColorRole = 'danger' | 'positive' | 's8' | 'text' | 'textMuted' | 'textSecondary';

const TINT = 0.1;

/** The share of the text's colour that lets red words be read on their tinted card. */
const INK = 0.25;

/** For the words of a card that may be tinted. */
export function cardTextColor(colors: ThemeColors, role: CardColorRole): string {
  return role === 'danger' ? mix(colors.dangerText, colors.text, INK) : colors[role];
}

/** Lets a card that waits for the user stand out from those that only tell. */
export function demandColors(colors: ThemeColors, demand: Demand, ground: string) {
  if (!demand) return { borderColor: colors.border, backgroundColor: ground };
  const color = demand === 'danger' ? colors.dangerText : colors.warningText;
  return { borderColor: color, backgroundColor: mix(ground, color, TINT) };
}
