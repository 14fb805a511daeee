import { useState } from 'react';

import { useTranslation } from '../../i18n/useTranslation';
import type { NormalizedLastPrint, PrinterState } from '../../printer/model/normalizedStatus';
import { usePrinterModel } from '../../printer/model/PrinterModelProvider';
import { useOpenPrintDetail } from '../../prints/useOpenPrintDetail';
import { usePrintVote, useResolvePrintVote } from '../../prints/usePrintVote';
import { ConfirmationTray } from '../../ui/popup/ConfirmationTray';
import { ActiveControls } from './cards/ActiveControls';
import { PrintInfoCard } from './cards/PrintInfoCard';
import { PrintInfoLoadingControls } from './cards/PrintInfoLoadingControls';
import { PrintVoteRow } from './cards/PrintVoteRow';
import { StartingJobCard } from './cards/StartingJobCard';
import type { PrintCommands } from './usePrintCommands';

interface Question {
  command: 'abort' | 'pause';
  /** The print that was on the screen when the user was asked; a later one is none of the answer's business. */
  printGuid: string;
}

interface CurrentPrintProps {
  commands: PrintCommands;
  /** There is no print, and what the page shows in its place is about to come. */
  isReplaced: boolean;
}

/** The print that runs or has just ended, with its controls and what they ask before they act. */
export function CurrentPrint({ commands, isReplaced }: CurrentPrintProps) {
  const { t } = useTranslation();
  const { status, activePrint } = usePrinterModel();
  const [question, setQuestion] = useState<Question | null>(null);
  if (question && !isOpen(question, status.state, activePrint?.guid)) setQuestion(null);

  function confirm() {
    if (!question) return;
    setQuestion(null);
    commands[question.command](question.printGuid);
  }

  return (
    <>
      <CurrentPrintCard commands={commands} isReplaced={isReplaced} onAsk={setQuestion} />
      <ConfirmationTray
        visible={question?.command === 'abort'}
        type="dangerous"
        operationName={t('confirmation.abortPrint')}
        confirmationText={t('confirmation.abortPrintMessage')}
        onConfirm={confirm}
        onClose={() => setQuestion(null)}
      />
      <ConfirmationTray
        visible={question?.command === 'pause'}
        type="warning"
        operationName={t('confirmation.pausePrint')}
        confirmationText={t('confirmation.pausePrintMessage')}
        onConfirm={confirm}
        onClose={() => setQuestion(null)}
      />
    </>
  );
}

/** Somebody else can have answered meanwhile, or the print has ended. */
function isOpen({ command, printGuid }: Question, state: PrinterState, activeGuid: string | null | undefined) {
  if (printGuid !== activeGuid || state === 'aborting') return false;
  return command === 'abort' || (state !== 'pausing' && state !== 'paused');
}

interface CurrentPrintCardProps extends CurrentPrintProps {
  onAsk: (question: Question) => void;
}

function CurrentPrintCard({ commands, isReplaced, onAsk }: CurrentPrintCardProps) {
  const { t } = useTranslation();
  const model = usePrinterModel();
  const { activePrint, lastPrint, isInitialLoading, isLoadingFinishedPrint, isLoadingNextPrint } = model;
  const { state } = model.status;
  const wasFinished = state === 'finished';
  const finishedPrint = lastPrint?.outcome === 'finished' ? lastPrint : null;
  const print = activePrint ?? finishedPrint;
  const printGuid = activePrint?.guid;
  const onJobDetailsPress = useJobDetails(print);
  const takesCommands = model.supportsRealtime && model.source === 'nats';
  const hasSeenItRun = useHasBeen(!wasFinished && !isInitialLoading && print !== null);

  if (!print) {
    // A card stands here in most states. It waits for its text, so that nothing below it moves up and down again.
    const isWaiting = isInitialLoading || isLoadingFinishedPrint || isLoadingNextPrint || isReplaced;
    return isWaiting ? (
      <PrintInfoCard
        title={t('printerView.currentPrint')}
        printName={t('printerView.loading')}
        controls={wasFinished ? undefined : <PrintInfoLoadingControls />}
      />
    ) : null;
  }
  if (!printGuid && !wasFinished) {
    return <StartingJobCard print={print} showControls={takesCommands} onJobDetailsPress={onJobDetailsPress} />;
  }
  return (
    <PrintInfoCard
      title={wasFinished ? t('printerView.statusFinished') : t('printerView.currentPrint')}
      printName={print.name}
      quantityMl={print.quantityMl}
      onJobDetailsPress={onJobDetailsPress}
      vote={
        wasFinished && finishedPrint?.guid ? (
          <VoteOnPrint key={finishedPrint.guid} print={finishedPrint} animateEntrance={hasSeenItRun} />
        ) : undefined
      }
      totalDurationMs={activePrint ? activePrint.totalDurationMs : (finishedPrint?.elapsedMs ?? print.totalDurationMs)}
      controls={
        takesCommands && printGuid && !wasFinished ? (
          <ActiveControls
            state={state}
            abortPending={commands.abortPending}
            pausePending={commands.pausePending}
            resumePending={commands.resumePending}
            onAbortPress={() => onAsk({ command: 'abort', printGuid })}
            onPausePress={() => onAsk({ command: 'pause', printGuid })}
            onResumePress={() => commands.resume(printGuid)}
            // They keep their place while the link is down: a button that moves is hit by mistake.
            disabled={!model.actions.canCommand}
          />
        ) : undefined
      }
    />
  );
}

/** Whether this was so at any time since the page opened. */
function useHasBeen(isSo: boolean): boolean {
  const [hasBeen, setHasBeen] = useState(isSo);
  if (isSo && !hasBeen) setHasBeen(true);
  return hasBeen;
}

/** The user's verdict on a print that has finished. */
function VoteOnPrint({ print, animateEntrance }: { print: NormalizedLastPrint; animateEntrance: boolean }) {
  const { serial } = usePrinterModel();
  const { vote, setVote, isPending } = usePrintVote({
    serial,
    printRunGuid: print.guid,
    source: 'nats',
    serverVote: print.successVote,
    resolveVote: useResolvePrintVote(serial, print.jobGuid),
  });
  return <PrintVoteRow vote={vote} onVote={setVote} disabled={isPending} animateEntrance={animateEntrance} />;
}

/** Opens the details of the print, without the picture that this page shows already. Undefined where there are none. */
function useJobDetails(print: { guid: string | null; jobGuid: string | null } | null): (() => void) | undefined {
  const { serial, source } = usePrinterModel();
  const open = useOpenPrintDetail();
  if (!print) return undefined;
  const { jobGuid, guid } = print;
  const run = guid ? { printRunGuid: guid } : {};
  if (source === 'nats' && jobGuid) return () => open({ source, serial, jobGuid, ...run, hideHero: true });
  return guid ? () => open({ source: 'skyhub', printRunGuid: guid, hideHero: true }) : undefined;
}
