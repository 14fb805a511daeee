import { useEffect, useRef, useState } from 'react';

import { useTranslation } from '../../i18n/useTranslation';
import {
  useAddJobToQueue,
  useDeletePrintFromHistory,
  useRemoveJobFromQueue,
  useStartJob,
} from '../../printer/commands/commandHooks';
import { usePrintTransition } from '../../printer/commands/printTransitions';
import { type FailureText, useFailureToast } from '../../printer/commands/useFailureToast';
import { useJobStartBlock } from '../../printer/commands/useJobStartBlock';
import { usePrinterModel } from '../../printer/model/PrinterModelProvider';
import { useStartBlockDisplay } from '../../printer/useStartBlockDisplay';
import { removalScope, useRowRemoval } from '../../prints/pendingRemovals';
import type { PendingConfirmation } from '../../ui/popup/PendingConfirmTray';
import { useToast } from '../../ui/toast/toast';
import { useGoBack } from '../../ui/useGoBack';
import type { PrintDetailViewProps } from './PrintDetailView';

const SOURCE = 'job-detail';

interface DetailActionsInput {
  serial: string;
  jobGuid: string;
  /** The run that is shown. Null for a job that waits. */
  runGuid: string | null;
  /** The entry of the queue that a start takes. It may have left the queue meanwhile. */
  queueItemGuid: string | undefined;
  isQueued: boolean;
  /** The job's next run is the one to show. */
  expectRun: () => void;
  /** What is shown is being taken away by the user himself. */
  onLeaving: (isLeaving: boolean) => void;
}

type Offered = Pick<
  PrintDetailViewProps,
  'start' | 'onAddToQueue' | 'onDeletePrint' | 'onRemoveFromQueue' | 'actionsPending'
>;

/** What the user can do about a job or print of the current printer, and the question that waits for his yes. */
export function useDetailActions({
  serial,
  jobGuid,
  runGuid,
  queueItemGuid,
  isQueued,
  expectRun,
  onLeaving,
}: DetailActionsInput) {
  const { t } = useTranslation();
  const { showToast } = useToast();
  const { tellFailure, forgetFailure } = useFailureToast();
  const goBack = useGoBack();
  const isOpen = useRef(false);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);
  const [question, setQuestion] = useState<PendingConfirmation | null>(null);
  const { actions, offlineCause, isInitialLoading } = usePrinterModel();
  const startBlock = useJobStartBlock(jobGuid);
  const blockOf = useStartBlockDisplay();
  const offlineBlock = !isInitialLoading &&
    offlineCause && {
      title: t('printerView.cannotStartTitle'),
      message: t(offlineCause === 'printer' ? 'printerView.offlineTitle' : 'printerView.noConnection'),
    };
  const transition = usePrintTransition(serial);
  const historyRow = useRowRemoval(removalScope('history', serial));
  const queueRow = useRowRemoval(removalScope('queue', serial));
  const start = useStartJob(SOURCE);
  const add = useAddJobToQueue(SOURCE);
  const remove = useRemoveJobFromQueue();
  const deletion = useDeletePrintFromHistory();

  function startJob() {
    forgetFailure();
    expectRun();
    const onError = (error: Error) => tellFailure((t) => t('queueSheet.startFailed'), error, 'toStart');
    start.mutate({ jobGuid, queueItemGuid }, { onError });
  }

  async function addToQueue() {
    forgetFailure();
    try {
      const done = await add.mutateAsync(jobGuid);
      if (done) showToast({ variant: 'success', message: t('jobDetail.addedToQueue') });
    } catch (error) {
      tellFailure((t) => t('queueSheet.addToQueueFailed'), error);
    }
  }

  /** The row vanishes from its list at once, and comes back when the printer keeps it. */
  async function takeAway(row: typeof queueRow, key: string, send: () => Promise<unknown>, failure: FailureText) {
    forgetFailure();
    onLeaving(true);
    row.begin(key);
    try {
      // a link may have brought another print to this screen meanwhile
      if ((await send()) && isOpen.current) goBack();
    } catch (error) {
      row.clear(key);
      onLeaving(false);
      tellFailure(failure, error);
    }
  }

  const offered: Offered = {
    start: {
      onStart: startJob,
      pending: start.isPending || (transition?.kind === 'starting' && transition.print?.jobGuid === jobGuid),
      disabled: !actions.canCommand || startBlock.canStart === false,
      block: offlineBlock || blockOf(startBlock),
    },
    onAddToQueue: () =>
      setQuestion({
        type: 'positive',
        operationName: t('confirmation.addToQueue'),
        confirmationText: t('confirmation.addToQueueMessage'),
        run: addToQueue,
      }),
    ...(runGuid && {
      onDeletePrint: () =>
        setQuestion({
          type: 'dangerous',
          operationName: t('confirmation.deletePrint'),
          confirmationText: t('confirmation.deletePrintMessage'),
          run: () =>
            takeAway(
              historyRow,
              runGuid,
              () => deletion.mutateAsync({ jobGuid, printGuid: runGuid }),
              (t) => t('queueSheet.deletePrintFailed'),
            ),
        }),
    }),
    ...(queueItemGuid &&
      isQueued && {
        onRemoveFromQueue: () =>
          setQuestion({
            type: 'dangerous',
            operationName: t('confirmation.removeFromQueue'),
            confirmationText: t('confirmation.removeFromQueueMessage'),
            run: () =>
              takeAway(
                queueRow,
                queueItemGuid,
                () => remove.mutateAsync(queueItemGuid),
                (t) => t('queueSheet.removeJobFailed'),
              ),
          }),
      }),
    actionsPending: add.isPending || remove.isPending || deletion.isPending,
  };
  return { offered, question, dropQuestion: () => setQuestion(null) };
}
