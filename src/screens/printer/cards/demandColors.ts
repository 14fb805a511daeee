import { mix, type ThemeColors } from '../../../ui/theme/colors';

/** How much a part of the printer needs the user: it is wrong, or only to be confirmed. */
export type Demand = 'danger' | 'warning' | null;

const TINT = 0.1;

/** Lets a card that waits for the user stand out from those that only tell. */
export function demandColors(colors: ThemeColors, demand: Demand, ground: string) {
  if (!demand) return { borderColor: colors.border, backgroundColor: ground };
  const color = demand === 'danger' ? colors.dangerText : colors.warningText;
  return { borderColor: color, backgroundColor: mix(ground, color, TINT) };
}
