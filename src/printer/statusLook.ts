import type { TFunction } from 'i18next';

import type { ThemeColors } from '../ui/theme/colors';
import type { NormalizedStatus, PrintOutcome, StatusLabel } from './model/normalizedStatus';
import type { OfflineCause } from './model/printerModelDerivations';
import { offlineText, translateStatusLabel } from './printerTexts';
import { statusAccentColor } from './statusAccentColor';

export interface ShownStatus extends NormalizedStatus {
  offlineCause: OfflineCause | null;
  /** How the print ended that the printer calls finished; its status says so of every end. */
  lastOutcome?: PrintOutcome | null;
}

/** The user has to do something before the next print. The state does not tell: a printer that asks may be ready, too. */
const DEMANDS: ReadonlySet<StatusLabel> = new Set<StatusLabel>([
  'NOT READY',
  'COVER OPEN',
  'CONFIRM BUILD PLATFORM',
  'CONFIRM TANK',
  'CONFIRM IN APP',
  'CONFIRM ON PRINTER',
  'NEEDS UPDATE',
]);

/** What a printer does in one or two words, and their colour. */
export function statusLook(status: ShownStatus, colors: ThemeColors, t: TFunction): { text: string; color: string } {
  const { online, state, labelKey, offlineCause, lastOutcome } = status;
  if (!online) return { text: offlineText(offlineCause, t), color: statusAccentColor(colors, online, state) };
  // Whatever else the label says, such as an open cover, is worth more than the end of the last print.
  if (labelKey === 'FINISHED' && lastOutcome === 'aborted') {
    return { text: t('queueSheet.resultAborted'), color: colors.warningText };
  }
  if (labelKey === 'FINISHED' && lastOutcome === 'error') {
    return { text: t('queueSheet.resultFailed'), color: colors.dangerText };
  }
  return {
    text: translateStatusLabel(labelKey, t),
    color: DEMANDS.has(labelKey) ? colors.warningText : statusAccentColor(colors, online, state),
  };
}
