import { useEffect, useMemo, useRef } from 'react';

import { fromNatsFavorite, useFavoriteJobs } from '../../prints/favorites';
import { removalScope, useWithoutPendingRemovals } from '../../prints/pendingRemovals';
import { fromNats, fromNatsHistory, fromSkyhubHistory, type PrintCardRow } from '../../prints/printCardRow';
import { useLocalPrintVotes } from '../../prints/printVotes';
import { useSteadyRows } from '../../prints/steadyRows';
import { normalizeReadinessFromNats } from '../../printer/model/normalizeNats';
import { queueItemStartBlock } from '../../printer/model/normalizeNatsPrints';
import {
  useBroadcastWaitExpired,
  useIsBeingRead,
  useNatsData,
  useNatsPrintHistory,
  useNatsPrintQueueWithJobs,
} from '../../realtime/broadcasts/useNatsData';
import { usePrinterLink } from '../../realtime/commands/usePrinterLink';
import { usePrinterHistory } from '../../skyhub/prints';

export type PrintsTab = 'queue' | 'history' | 'favorites';

type Rows = readonly PrintCardRow[];

const keyOf = ({ key }: PrintCardRow) => key;

export interface PrintList {
  rows: Rows;
  /** What is known of it. Only of a known list can it be said that it is empty. */
  state: 'loading' | 'known' | 'unreachable' | 'unavailable' | 'failed';
  /** Asks for it again, where the service keeps it. */
  refetch?: () => Promise<unknown>;
}

interface WantedList {
  tab: PrintsTab;
  serial: string;
  /** The printer tells nothing itself: its history comes from the service. */
  isRestPrinter: boolean;
  /** Nobody has looked at it yet. */
  isDeferred: boolean;
  onScreen: boolean;
  /** Guid of the print that the printer works on. */
  runningPrint: string | null;
}

/** One of the printer's lists, without the rows that the user has just removed. */
export function usePrintList({ tab, serial, isRestPrinter, isDeferred, ...pane }: WantedList): PrintList {
  const told = useToldRows(isRestPrinter || isDeferred ? null : tab);
  const kept = useRestHistory(serial, isRestPrinter && !isDeferred && pane.onScreen, pane.runningPrint);
  const rows = isRestPrinter ? kept.rows : told;
  const link = usePrinterLink();
  const isBeingRead = useIsBeingRead(!isRestPrinter && link?.isConnected);
  const isWaiting = !isDeferred && rows === null && !isBeingRead;
  const hasWaited = useBroadcastWaitExpired(isWaiting, serial);

  const remaining = useWithoutPendingRemovals(removalScope(tab, serial), rows);
  const numbered = useMemo(
    () => (tab === 'queue' ? remaining.map((row, index) => ({ ...row, position: index + 1 })) : remaining),
    [remaining, tab],
  );
  const steady = useSteadyRows(numbered, keyOf);

  const stateWithoutRows = () => {
    if (isDeferred) return 'loading';
    if (isRestPrinter) return kept.isFetching || !(hasWaited || kept.hasFailed) ? 'loading' : 'failed';
    if (link?.hasConnectionError) return 'unreachable';
    if (link?.isConnected && link.hasDegradedFunctionality) return 'failed';
    if (isBeingRead || !hasWaited) return 'loading';
    if (link?.isConnected) return 'failed';
    return link ? 'unreachable' : 'unavailable';
  };
  return {
    rows: steady,
    state: rows ? 'known' : stateWithoutRows(),
    ...(isRestPrinter && { refetch: kept.refetch }),
  };
}

/** What the printer has told of that list, or null. */
function useToldRows(tab: PrintsTab | null): Rows | null {
  const queue = useQueueRows(tab === 'queue');
  const history = useHistoryRows(tab === 'history');
  const favorites = useFavoriteRows(tab === 'favorites');
  return queue ?? history ?? favorites;
}

/** An empty one needs no jobs. */
const isListKnown = (list: readonly unknown[] | null, jobs: readonly unknown[] | null) =>
  list?.length === 0 || (list !== null && jobs !== null);

const useReadiness = () => useNatsData(({ status }) => normalizeReadinessFromNats(status));

function useQueueRows(isWanted: boolean): Rows | null {
  const isKnown = useNatsData(({ printQueue, jobs }) => isListKnown(printQueue, jobs));
  const queue = useNatsPrintQueueWithJobs();
  const readiness = useReadiness();
  return useMemo(
    () =>
      isWanted && isKnown
        ? queue.map((entry) => ({
            ...fromNats(entry),
            startBlock: queueItemStartBlock(entry.item, entry.job, readiness),
          }))
        : null,
    [isWanted, isKnown, queue, readiness],
  );
}

function useHistoryRows(isWanted: boolean): Rows | null {
  const history = useNatsPrintHistory();
  const votes = useLocalPrintVotes();
  return useMemo(
    () => (isWanted && history ? history.map((entry) => fromNatsHistory(entry, votes)) : null),
    [isWanted, history, votes],
  );
}

function useFavoriteRows(isWanted: boolean): Rows | null {
  const isKnown = useNatsData(({ favoriteJobGuids, jobs }) => isListKnown(favoriteJobGuids, jobs));
  const favorites = useFavoriteJobs();
  const queue = useNatsPrintQueueWithJobs();
  const readiness = useReadiness();
  return useMemo(() => {
    if (!isWanted || !isKnown) return null;
    // a favourite that waits in the queue, too, starts from there, and is blocked by the same
    const queued = new Map(queue.map((entry) => [entry.job.guid, entry]));
    return favorites.map((job) => {
      const entry = queued.get(job.guid);
      const startBlock = entry && queueItemStartBlock(entry.item, job, readiness);
      return { ...fromNatsFavorite(job), ...(startBlock && { startBlock }) };
    });
  }, [isWanted, isKnown, favorites, queue, readiness]);
}

function useRestHistory(serial: string, isWanted: boolean, runningPrint: string | null) {
  const { data, isError, isFetching, refetch } = usePrinterHistory(serial, isWanted);
  const lastRunning = useRef(runningPrint);
  useEffect(() => {
    const hasEnded = lastRunning.current !== null && lastRunning.current !== runningPrint;
    lastRunning.current = runningPrint;
    if (hasEnded && isWanted) void refetch();
  }, [runningPrint, isWanted, refetch]);
  const votes = useLocalPrintVotes();
  const rows = useMemo(() => data?.map((run) => fromSkyhubHistory(run, votes)) ?? null, [data, votes]);
  return { rows, hasFailed: isError, isFetching, refetch };
}
