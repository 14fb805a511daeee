import type { TFunction } from 'i18next';

import type { StartBlockReason } from './model/normalizedStatus';
import type { PrinterModel } from './model/printerModel';
import { confirmationLabel } from './model/printerModelDerivations';
import { translateStatusLabel } from './printerTexts';
import { startBlockDisplay } from './startBlockDisplay';

/** Why the printer refuses a command for a print, in words that say what to do. Undefined where that is not known. */
export interface RefusalAdvice {
  toStart?: string;
  /** Pause, resume and abort. */
  toContinue?: string;
}

export function refusalAdvice(model: PrinterModel, t: TFunction): RefusalAdvice {
  const toContinue = demandOf(model, t);
  const isPrinting = Boolean(model.activePrint?.guid);
  const reason = isPrinting ? 'printerAlreadyPrinting' : toContinue ? null : idleReason(model);
  return { toStart: startBlockDisplay(reason, null, null, t)?.message ?? toContinue, toContinue };
}

/** A printer that waits for the user refuses what has to come later. */
function demandOf(
  { status, notificationEvents, coverClosed, readiness, buildPlatform, tank }: PrinterModel,
  t: TFunction,
): string | undefined {
  const question = notificationEvents.find(({ type }) => type === 'resolutionRequest');
  if (question) return question.title;
  if (coverClosed === false) return t('printerView.statusCoverOpen');
  if (buildPlatform === 'remove_parts') return t('printerView.platformRemoveParts');
  if (status.state === 'error') return translateStatusLabel(status.labelKey, t);
  // The status itself may still speak of the last print.
  const label =
    readiness === 'needs_confirmation' && confirmationLabel(buildPlatform, tank?.mixerState ?? null, readiness);
  return label ? translateStatusLabel(label, t) : undefined;
}

function idleReason({ readiness, status }: PrinterModel): StartBlockReason | null {
  // Nobody knows what a printer does that is not heard.
  if (readiness === 'ready' || !status.online) return null;
  return readiness === 'not_ready' ? 'printerNotReady' : 'printerBusy';
}
