import type { TFunction } from 'i18next';

import type { ThemeColors } from '../ui/theme/colors';
import { labelToState, type NormalizedLastPrint, type NormalizedStatus } from './model/normalizedStatus';
import type { OfflineCause } from './model/printerModelDerivations';
import { offlineText, translateStatusLabel } from './printerTexts';
import { statusAccentColor } from './statusAccentColor';

export interface ShownStatus extends NormalizedStatus {
  offlineCause: OfflineCause | null;
  /** How the print ended that the printer calls finished; its status says so of every end. */
  lastOutcome?: NormalizedLastPrint['outcome'];
}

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
  // A printer that is ready may still ask for something first.
  const asked = labelToState(labelKey);
  const isAsking = asked === 'needs_confirmation' || asked === 'needs_update';
  return {
    text: translateStatusLabel(labelKey, t),
    color: statusAccentColor(colors, online, isAsking ? asked : state),
  };
}
