import { useEffect, useMemo, useState } from 'react';
import { useStore } from 'zustand';

import type { Job } from '../../protocol/velmarin/devlane/shared/v1/job_pb';
import type { PrintQueueItem } from '../../protocol/velmarin/devlane/shared/v1/print_queue_item_pb';
import type { NatsDataState } from './dataStore';
import { useNatsBrokerHealth } from '../broker/NatsBrokerProvider';
import { EMPTY_LIST, favoriteJobs, historyPrint, historyWithJobs, queueWithJobs } from './jobCollections';
import { useNatsDataStore } from '../PrinterNatsProvider';

const BROADCAST_WAIT_MS = 8000;

/** Reads one piece of the current printer's store; only a change of that piece renders the reader again. */
export function useNatsData<Piece>(select: (state: NatsDataState) => Piece): Piece {
  return useStore(useNatsDataStore(), select);
}

export const useNatsStatus = () => useNatsData((state) => state.status);
export const useHasNatsData = () => useNatsData((state) => state.status !== null);
export const useNatsDeviceInfo = () => useNatsData((state) => state.deviceInfo);
export const useNatsFirmwareInfo = () => useNatsData((state) => state.firmwareInfo);
export const useNatsFirmwareUpdateAvailability = () => useNatsData((state) => state.firmwareUpdateAvailability);
export const useNatsJobs = (): readonly Job[] => useNatsData((state) => state.jobs ?? EMPTY_LIST);
export const useNatsPrintQueue = (): readonly PrintQueueItem[] =>
  useNatsData((state) => state.printQueue ?? EMPTY_LIST);
const useNatsPrintQueueOrNull = () => useNatsData((state) => state.printQueue);
export const useNatsHistoryPrint = (printGuid: string) =>
  useNatsData((state) => historyPrint(state.printHistory, printGuid));
export const useNatsJobCollectionsPending = () =>
  useNatsData(({ printQueue, jobs, printHistory, favoriteJobGuids }) =>
    [printQueue, jobs, printHistory, favoriteJobGuids].includes(null),
  );

export function useNatsPrintQueueWithJobs() {
  const queue = useNatsPrintQueueOrNull();
  const jobs = useNatsData((state) => state.jobs);
  return useMemo(() => queueWithJobs(queue, jobs), [queue, jobs]);
}

export function useNatsPrintHistory() {
  const history = useNatsData((state) => state.printHistory);
  const jobs = useNatsData((state) => state.jobs);
  return useMemo(() => historyWithJobs(history, jobs), [history, jobs]);
}

export function useNatsFavorites() {
  const guids = useNatsData((state) => state.favoriteJobGuids);
  const jobs = useNatsData((state) => state.jobs);
  return useMemo(() => favoriteJobs(guids, jobs), [guids, jobs]);
}

/** Whether the lists of a printer that is there are still on their way. Over a slow link that can take a minute. */
export const useIsBeingRead = (isConnected = false) => useNatsData(({ readFailed }) => isConnected && !readFailed);

/** The phone itself has no network: whoever waits for a printer waits in vain. */
export const useHasNoNetwork = () => useNatsBrokerHealth().failureKind === 'offline';

/** True once the wait for a broadcast has lasted too long, or is in vain, to go on showing that something is loading. */
export function useBroadcastWaitExpired(
  isWaiting: boolean,
  resetKey?: unknown,
  timeoutMs = BROADCAST_WAIT_MS,
): boolean {
  const [isExpired, setIsExpired] = useState(false);
  const isInVain = useHasNoNetwork();
  useEffect(() => {
    if (!isWaiting) return undefined;
    const timer = setTimeout(() => setIsExpired(true), timeoutMs);
    return () => {
      clearTimeout(timer);
      setIsExpired(false);
    };
  }, [isWaiting, resetKey, timeoutMs]);
  return isExpired || (isWaiting && isInVain);
}
