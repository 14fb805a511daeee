import { useMemo } from 'react';

import { normalizeSuggestedPrintFromNats } from '../printer/model/normalizeNatsPrints';
import type { NormalizedSuggestedPrint } from '../printer/model/normalizedStatus';
import { usePrinterModel } from '../printer/model/PrinterModelProvider';
import type { Job } from '../protocol/velmarin/devlane/shared/v1/job_pb';
import {
  useBroadcastWaitExpired,
  useNatsJobCollectionsPending,
  useNatsPrintHistory,
} from '../realtime/broadcasts/useNatsData';
import { useFavoriteJobs } from './favorites';

const MAX_SUGGESTIONS = 10;
const JOBS_WAIT_MS = 1500;

export interface Suggestions {
  /** False while it is not yet known what there is to suggest. */
  readonly ready: boolean;
  readonly prints: readonly NormalizedSuggestedPrint[];
}

const NOT_READY: Suggestions = { ready: false, prints: [] };

/** The materials of the cartridges in the printer, in their order. */
export function loadedMaterialCodes(slots: readonly { materialCode?: string | null }[]): string[] {
  return [...new Set(slots.flatMap(({ materialCode }) => materialCode || []))];
}

/** Jobs that the loaded materials can print: the user's favourites, the latest first, or else what was printed last. */
export function pickSuggestedJobs(
  favorites: readonly Job[],
  history: readonly Job[],
  loaded: readonly string[],
): { source: 'favorites' | 'history'; jobs: Job[] } | null {
  const fits = ({ materialCode }: Job) => materialCode !== '' && loaded.includes(materialCode);
  const favorite = favorites.filter(fits).reverse().slice(0, MAX_SUGGESTIONS);
  if (favorite.length > 0) return { source: 'favorites', jobs: favorite };
  const printed = [...new Map(history.filter(fits).map((job) => [job.guid, job])).values()].slice(0, MAX_SUGGESTIONS);
  return printed.length > 0 ? { source: 'history', jobs: printed } : null;
}

/** What the printer in view could print next. Where its lists do not come, what is known has to do. */
export function useSuggestedPrints(enabled: boolean): Suggestions {
  const { serial, cartridgeSlots, isLoadingPhysicalStatus } = usePrinterModel();
  const favorites = useFavoriteJobs();
  const history = useNatsPrintHistory();
  const isPending = useNatsJobCollectionsPending() || isLoadingPhysicalStatus;
  const hasWaitedLong = useBroadcastWaitExpired(enabled && isPending, serial, JOBS_WAIT_MS);
  const isReady = enabled && (!isPending || hasWaitedLong);

  return useMemo(() => {
    if (!isReady) return NOT_READY;
    const printed = (history ?? []).map(({ job }) => job);
    const picked = pickSuggestedJobs(favorites, printed, loadedMaterialCodes(cartridgeSlots));
    return { ready: true, prints: (picked?.jobs ?? []).map(normalizeSuggestedPrintFromNats) };
  }, [isReady, favorites, history, cartridgeSlots]);
}
