/*
 * Gathers abort, pause, resume and start for the printer's page, with a pending flag for each.
 * Every command goes through send, which clears the previous failure and reports a new one with
 * its own text; the three that concern a running print first pass sendForPrint.
 */
import { useAbortPrint, usePausePrint, useResumePrint, useStartJob } from '../../printer/commands/commandHooks';
import type { JobToStart } from '../../printer/commands/commandTable';
import { usePrintTransition } from '../../printer/commands/printTransitions';
import { type FailureText, useFailureToast } from '../../printer/commands/useFailureToast';
import { usePrinterModel } from '../../printer/model/PrinterModelProvider';
import type { RefusalAdvice } from '../../printer/refusalAdvice';

export type PrintCommands = ReturnType<typeof usePrintCommands>;

/** The commands of the printer page, each with the word of its failure. */
export function usePrintCommands() {
  const { tellFailure, forgetFailure } = useFailureToast();
  const { serial, activePrint } = usePrinterModel();
  // A transition keeps resume or start pending even when the request itself no longer is.
  const asked = usePrintTransition(serial)?.kind;
  const abort = useAbortPrint();
  const pause = usePausePrint();
  const resume = useResumePrint();
  const start = useStartJob('dashboard');

  function send<Variable>(
    { mutate }: Sender<Variable>,
    variable: Variable,
    failure: FailureText,
    about: keyof RefusalAdvice = 'toContinue',
  ) {
    forgetFailure();
    mutate(variable, { onError: (error) => tellFailure(failure, error, about) });
  }

  // The guid must still be that of the active print. If the print has changed or ended since the
  // button was drawn, nothing is sent and the user is told that there is no active print.
  function sendForPrint(command: Sender<string>, printGuid: string, failure: FailureText) {
    if (printGuid === activePrint?.guid) send(command, printGuid, failure);
    else tellFailure((t) => t('printerView.noActivePrint'), null);
  }

  return {
    abortPending: abort.isPending,
    pausePending: pause.isPending,
    resumePending: resume.isPending || asked === 'resuming',
    startPending: start.isPending || asked === 'starting',
    abort: (printGuid: string) => sendForPrint(abort, printGuid, (t) => t('printerView.abortFailed')),
    pause: (printGuid: string) => sendForPrint(pause, printGuid, (t) => t('printerView.pauseFailed')),
    resume: (printGuid: string) => sendForPrint(resume, printGuid, (t) => t('printerView.resumeFailed')),
    startNext: (job: JobToStart) => send(start, job, (t) => t('printerView.startJobFailed'), 'toStart'),
  };
}

/**
 * The part of a mutation that send needs, so that commands with different variables can share it.
 */
interface Sender<Variable> {
  mutate: (variable: Variable, callbacks: { onError: (error: Error) => void }) => void;
}
