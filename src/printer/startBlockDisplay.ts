/*
 * Turns the reason that blocks a start, or a warning where nothing blocks it, into a translated
 * title and message. The warning is read only when there is no reason. A material mismatch has a
 * title of its own, while the other reasons share one and differ by the key from
 * `blockedMessageKey`.
 */
import type { TFunction } from 'i18next';

import type { MaterialMismatchNames, StartBlockReason } from './model/normalizedStatus';

export interface StartBlockMessage {
  title: string;
  message: string;
}

/** Says why a job cannot start or, where it can, what the user should know before. */
export function startBlockDisplay(
  reason: StartBlockReason | null,
  warning: StartBlockReason | null,
  materialMismatch: MaterialMismatchNames | null,
  t: TFunction,
): StartBlockMessage | null {
  if (!reason) {
    // With no reason and the warning 'printerBusy' the result is null: only a shortage of material
    // is worth a word beforehand.
    return warning === 'insufficientMaterial'
      ? { title: t('printerView.lowResinTitle'), message: t('printerView.lowResinWarning') }
      : null;
  }
  if (reason === 'materialMismatch') {
    // Without names both are undefined. The text that names the materials needs both, so
    // `loadedName: ''` leads to the generic one.
    const { requiredName: required, loadedName: loaded } = materialMismatch ?? {};
    return {
      title: t('printerView.cannotStartMaterialTitle'),
      message:
        required && loaded
          ? t('printerView.cannotStartMaterialNamed', { required, loaded })
          : t('printerView.cannotStartMaterialGeneric'),
    };
  }
  return { title: t('printerView.cannotStartTitle'), message: t(blockedMessageKey(reason)) };
}

function blockedMessageKey(reason: StartBlockReason) {
  switch (reason) {
    case 'insufficientMaterial':
      return 'printerView.cannotStartInsufficientMaterial';
    case 'printerBusy':
      return 'printerView.cannotStartPrinterBusy';
    case 'printerAlreadyPrinting':
      return 'printerView.cannotStartAlreadyPrinting';
    default:
      return 'printerView.cannotStartWarning';
  }
}
