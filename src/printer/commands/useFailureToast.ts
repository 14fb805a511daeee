import { useContext, useRef } from 'react';

import { useTranslation } from '../../i18n/useTranslation';
import { NoAnswerError, RpcFailureError } from '../../realtime/commands/rpcFailure';
import { useToast } from '../../ui/toast/toast';
import { PrinterNameContext, RefusalAdviceContext } from '../model/PrinterModelProvider';
import type { RefusalAdvice } from '../refusalAdvice';
import { useUnmountSignal } from './useUnmountSignal';

/**
 * For a screen that sends commands: `tellFailure` says that one did not work. Of one for a print it also says what the
 * user can do about a refusal, by what the printer had told at the press; `refused` stands for one that was not even sent. Where nobody knows whether it worked, it says only that. When he has gone on to another printer
 * meanwhile, it names the one that is meant. `forgetFailure`, at the next press, takes back what no longer holds.
 */
export function useFailureToast() {
  const { t } = useTranslation();
  const { showToast, hideToast } = useToast();
  const printerName = useContext(PrinterNameContext);
  const advices = useContext(RefusalAdviceContext);
  const screen = useUnmountSignal();
  const shown = useRef('');

  return {
    tellFailure(failure: string, error: unknown, about?: keyof RefusalAdvice) {
      const isRefused = error === 'refused' || error instanceof RpcFailureError;
      const advice = about && isRefused && advices[about];
      const hasLeft = screen.current.aborted;
      const message = error instanceof NoAnswerError ? t('printerView.commandUnanswered') : failure;
      const texts = advice && !hasLeft ? { title: message, message: advice } : { message };
      shown.current = showToast({ variant: 'error', ...(hasLeft && { title: printerName }), ...texts });
    },
    forgetFailure: () => hideToast(shown.current),
  };
}
