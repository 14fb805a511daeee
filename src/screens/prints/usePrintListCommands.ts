import { useState } from 'react';
import { createStore, type StoreApi } from 'zustand/vanilla';

import { useTranslation } from '../../i18n/useTranslation';
import {
  type CommandSource,
  useAddJobToQueue,
  useDeletePrintFromHistory,
  useRemoveJobFromQueue,
  useStartJob,
} from '../../printer/commands/commandHooks';
import { type FailureText, useFailureToast } from '../../printer/commands/useFailureToast';
import { useSetFavorite } from '../../prints/favorites';
import { removalScope, rowRemoval } from '../../prints/pendingRemovals';
import type { PrintCardRow } from '../../prints/printCardRow';
import { useToast } from '../../ui/toast/toast';
import { useLatest } from '../../ui/useLatest';

export type PrintCommandName = 'start' | 'add' | 'remove' | 'delete';

/** The commands under way, by the key of the row that was pressed. */
type RunningCommands = StoreApi<Readonly<Record<string, readonly PrintCommandName[]>>>;

/** `failure` is what the user hears when it did not work. None of them fails for its caller. */
export interface PrintListCommands {
  start: (row: PrintCardRow, failure: FailureText) => Promise<void>;
  addToQueue: (row: PrintCardRow, failure: FailureText) => Promise<void>;
  removeFromQueue: (row: PrintCardRow, failure: FailureText) => Promise<void>;
  deletePrint: (row: PrintCardRow, failure: FailureText) => Promise<void>;
  setFavorite: (row: PrintCardRow, isFavorite: boolean, failure: FailureText) => void;
  running: RunningCommands;
}

type OnNeverDone = (error?: unknown) => void;

/**
 * What the cards of a list ask of the printer. The commands belong to the list and not to the card: a removed card goes at
 * once, and its command goes on.
 */
export function usePrintListCommands(serial: string, source: CommandSource): PrintListCommands {
  const { t } = useTranslation();
  const { showToast } = useToast();
  const { tellFailure, forgetFailure } = useFailureToast();
  const startJob = useStartJob(source);
  const addJob = useAddJobToQueue(source);
  const removeJob = useRemoveJobFromQueue();
  const deletePrint = useDeletePrintFromHistory();
  const setFavorite = useSetFavorite();
  const [running] = useState<RunningCommands>(() => createStore(() => ({})));

  /** Gives whether it worked. */
  async function run(
    name: PrintCommandName,
    { key }: PrintCardRow,
    failure: FailureText,
    send: (onNeverDone: OnNeverDone) => Promise<unknown>,
  ): Promise<'done' | 'failed' | 'overtaken'> {
    const about = name === 'start' ? 'toStart' : undefined;
    forgetFailure();
    running.setState((all) => ({ [key]: [...(all[key] ?? []), name] }));
    try {
      const done = await send((error) => tellFailure(failure, error, about));
      return done ? 'done' : 'overtaken';
    } catch (error) {
      tellFailure(failure, error, about);
      return 'failed';
    } finally {
      running.setState((all) => ({ [key]: all[key]?.filter((other) => other !== name) ?? [] }));
    }
  }

  /** Hides the row while the printer is asked to drop it. */
  async function removeRow(list: 'queue' | 'history', { key }: PrintCardRow, remove: () => Promise<string>) {
    const row = rowRemoval(removalScope(list, serial));
    row.begin(key);
    if ((await remove()) === 'failed') row.clear(key);
  }

  const latest = useLatest<Omit<PrintListCommands, 'running'>>({
    async start(row, failure) {
      const { jobGuid = '', queueItemGuid } = row;
      await run('start', row, failure, (onNeverDone) => startJob.mutateAsync({ jobGuid, queueItemGuid }, onNeverDone));
    },
    async addToQueue(row, failure) {
      const outcome = await run('add', row, failure, () => addJob.mutateAsync(row.jobGuid ?? ''));
      if (outcome === 'done') showToast({ variant: 'success', message: t('jobDetail.addedToQueue') });
    },
    removeFromQueue: (row, failure) =>
      removeRow('queue', row, () => run('remove', row, failure, () => removeJob.mutateAsync(row.queueItemGuid ?? ''))),
    deletePrint: (row, failure) =>
      removeRow('history', row, () => {
        const { jobGuid = '', printGuid = '' } = row;
        return run('delete', row, failure, () => deletePrint.mutateAsync({ jobGuid, printGuid }));
      }),
    setFavorite({ jobGuid = '' }, isFavorite, failure) {
      forgetFailure();
      setFavorite(jobGuid, isFavorite, { onError: (error) => tellFailure(failure, error) });
    },
  });
  // the cards are drawn anew when they change, not when the list is
  const [commands] = useState<PrintListCommands>(() => ({
    start: (row, failure) => latest.current.start(row, failure),
    addToQueue: (row, failure) => latest.current.addToQueue(row, failure),
    removeFromQueue: (row, failure) => latest.current.removeFromQueue(row, failure),
    deletePrint: (row, failure) => latest.current.deletePrint(row, failure),
    setFavorite: (row, isFavorite, failure) => latest.current.setFavorite(row, isFavorite, failure),
    running,
  }));
  return commands;
}
