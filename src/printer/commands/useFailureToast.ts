import type { TFunction } from 'i18next';
import { useContext, useRef } from 'react';

import { i18n } from '../../i18n/i18n';
import { NoAnswerError, PrinterAwayError, RpcFailureError } from '../../realtime/commands/rpcFailure';
import { useToast } from '../../ui/toast/toast';
import { PrinterNameContext, RefusalAdviceContext } from '../model/PrinterModelProvider';
import type { RefusalAdvice } from '../refusalAdvice';
import { useUnmountSignal } from './useUnmountSignal';

/** What the user hears when a command did not work. Until then he may have chosen another language. */
export type FailureText = (t: TFunction) => string;

/**
 * For a screen that sends commands: `tellFailure` says that one did not work, and why where that is known: the printer is
 * offline, or it refuses a command for a print, by what it had told at the press. `refused` stands for one that was not
 * even sent. Where nobody knows whether it worked, it says only that. When the user has gone on to another printer
 * meanwhile, it names the one that is meant. `forgetFailure`, at the next press, takes back what no longer holds.
 */
export function useFailureToast() {
  const { showToast, hideToast } = useToast();
  const printerName = useContext(PrinterNameContext);
  const adviceIn = useContext(RefusalAdviceContext);
  const screen = useUnmountSignal();
  const shown = useRef('');

  return {
    tellFailure(failure: FailureText, error: unknown, about?: keyof RefusalAdvice) {
      const { t } = i18n;
      const isRefused = error === 'refused' || error instanceof RpcFailureError;
      const advice = about && isRefused ? adviceIn(t)[about] : undefined;
      const reason = error instanceof PrinterAwayError ? t('printerView.offlineTitle') : advice;
      const hasLeft = screen.current.aborted;
      const message = error instanceof NoAnswerError ? t('printerView.commandUnanswered') : failure(t);
      const texts = reason && !hasLeft ? { title: message, message: reason } : { message };
      shown.current = showToast({ variant: 'error', ...(hasLeft && { title: printerName }), ...texts });
    },
    forgetFailure: () => hideToast(shown.current),
  };
}
