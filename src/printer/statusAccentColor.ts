/*
 * Picks the theme colour for a printer's state, where being offline outranks the state.
 */
import type { ThemeColors } from '../ui/theme/colors';
import type { PrinterState } from './model/normalizedStatus';

export function statusAccentColor(colors: ThemeColors, isOnline: boolean, state: PrinterState): string {
  if (!isOnline) return colors.textMuted;
  switch (state) {
    case 'error':
    case 'aborting':
      return colors.dangerText;
    case 'paused':
    case 'pausing':
    case 'needs_confirmation':
    case 'needs_update':
      return colors.warningText;
    // Takes the states not listed above, 'not_ready' among them, so a warning for those has to
    // come from the caller.
    default:
      return colors.positiveStrong;
  }
}
