import type { TFunction } from 'i18next';
import { useTranslation } from 'react-i18next';

import { useAbortPrint, usePausePrint, useResumePrint, useStartJob } from '../../printer/commands/commandHooks';
import { useFailureToast } from '../../printer/commands/useFailureToast';
import { useUnmountSignal } from '../../printer/commands/useUnmountSignal';
import { usePrinterModel } from '../../printer/model/PrinterModelProvider';
import type { PrinterModel } from '../../printer/model/printerModel';
import { translateStatusLabel } from '../../printer/printerTexts';
import { type PrintTransitionKind, usePrintTransitionRequest } from '../../printer/commands/printTransitions';
import { RpcFailureError } from '../../realtime/commands/rpcFailure';
import { useLatest } from '../../ui/useLatest';
import { useAwaitedReport } from './useAwaitedReport';

/** How long a printer that took a command may need to show it. Until then the same button does not send it again. */
const REPORT_LIMIT_MS = 30_000;

export type PrintCommands = ReturnType<typeof usePrintCommands>;

/** The commands of the printer page, each with what the user sees of it: the coming state, or a word of its failure. */
export function usePrintCommands() {
  const { t } = useTranslation();
  const { tellFailure, forgetFailure } = useFailureToast();
  const model = usePrinterModel();
  const { serial, status, activePrint } = model;
  const latest = useLatest(model);
  const screen = useUnmountSignal();
  const transition = usePrintTransitionRequest(serial);
  const abort = useAbortPrint();
  const pause = usePausePrint();
  const resume = useResumePrint();
  const start = useStartJob('dashboard');
  const [isResumeAwaited, awaitResume] = useAwaitedReport(status.state !== 'paused', REPORT_LIMIT_MS);
  const [isStartAwaited, awaitStart] = useAwaitedReport(activePrint !== null, REPORT_LIMIT_MS);

  /** A printer that waits for the user refuses what has to come later: the failure says for what it waits. */
  const demand = demandOf(model, t);
  const tellWhyFailed = (failure: string, error: unknown) =>
    tellFailure(failure, error instanceof RpcFailureError ? demand : undefined);

  /** Shows the coming state at once and takes it back, and no later one, when the printer did not take the command. */
  async function sendWithTransition(
    send: (printGuid: string) => Promise<unknown>,
    printGuid: string,
    kind: PrintTransitionKind,
    failure: string,
  ) {
    if (printGuid !== activePrint?.guid) {
      tellFailure(t('printerView.noActivePrint'));
      return;
    }
    forgetFailure();
    const transitionId = transition.begin(kind, null, () => {
      // The printer took the command and did nothing. Of one that cannot be seen now, that is not known.
      if (!screen.current.aborted && latest.current.isRealtimeConnected) tellFailure(failure);
    });
    try {
      await send(printGuid);
    } catch {
      transition.clear(transitionId);
      tellFailure(failure);
    }
  }

  return {
    abortPending: abort.isPending,
    pausePending: pause.isPending,
    resumePending: resume.isPending || isResumeAwaited,
    startPending: start.isPending || isStartAwaited,
    abort: (printGuid: string) =>
      void sendWithTransition(abort.mutateAsync, printGuid, 'aborting', t('printerView.abortFailed')),
    pause: (printGuid: string) =>
      void sendWithTransition(pause.mutateAsync, printGuid, 'pausing', t('printerView.pauseFailed')),
    resume(printGuid: string) {
      forgetFailure();
      resume.mutate(printGuid, {
        onSuccess: awaitResume,
        onError: (error) => tellWhyFailed(t('printerView.resumeFailed'), error),
      });
    },
    startNext(jobGuid: string) {
      forgetFailure();
      start.mutate(
        { jobGuid },
        { onSuccess: awaitStart, onError: (error) => tellWhyFailed(t('printerView.startJobFailed'), error) },
      );
    },
  };
}

function demandOf({ notificationEvents, readiness, status }: PrinterModel, t: TFunction): string | undefined {
  const question = notificationEvents.find(({ type }) => type === 'resolutionRequest');
  if (question) return question.title;
  return readiness === 'needs_confirmation' ? translateStatusLabel(status.labelKey, t) : undefined;
}
