import { useCallback, useMemo } from 'react';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';

import { useSetJobFavorite } from '../printer/commands/commandHooks';
import type { Job } from '../protocol/velmarin/devlane/shared/v1/job_pb';
import { useNatsData, useNatsFavorites, useNatsJobs } from '../realtime/broadcasts/useNatsData';
import { storeReaches } from '../realtime/commands/effectWatch';
import { usePrinterLink } from '../realtime/commands/usePrinterLink';
import { usePrinterRealtime } from '../realtime/PrinterNatsProvider';
import { useLatest } from '../ui/useLatest';
import { jobRow, type PrintCardRow } from './printCardRow';

/** What the user has just decided about a job, until the printer's own list says the same. */
interface Override {
  readonly isFavorite: boolean;
}

type Overrides = ReadonlyMap<string, Override>;

const NO_OVERRIDES: Overrides = new Map();
/** How long the printer may take to show what it has confirmed. */
const SHOWN_WITHIN_MS = 10_000;

/** By the printer's serial as the broker writes it, and the job's guid. */
const FavoriteOverrides = createStore<Readonly<Record<string, Overrides>>>(() => ({}));

function setOverride(serial: string, jobGuid: string, override: Override | null) {
  const overrides = new Map(FavoriteOverrides.getState()[serial]);
  if (override) overrides.set(jobGuid, override);
  else overrides.delete(jobGuid);
  FavoriteOverrides.setState({ [serial]: overrides });
}

function useOverrides(): Overrides {
  const serial = usePrinterRealtime()?.natsSerial ?? '';
  return useStore(FavoriteOverrides, (all) => all[serial] ?? NO_OVERRIDES);
}

export function resetFavoriteOverrides(): void {
  FavoriteOverrides.setState({}, true);
}

/** The printer's favourites as the user has just changed them. What he has added comes last. */
function mergeFavoriteOverrides(favorites: readonly Job[], jobs: readonly Job[], overrides: Overrides): readonly Job[] {
  if (overrides.size === 0) return favorites;
  const listed = new Set(favorites.map(({ guid }) => guid));
  const kept = favorites.filter(({ guid }) => overrides.get(guid)?.isFavorite !== false);
  const added = [...overrides].flatMap(([jobGuid, { isFavorite }]) =>
    isFavorite && !listed.has(jobGuid) ? (jobs.find(({ guid }) => guid === jobGuid) ?? []) : [],
  );
  return [...kept, ...added];
}

export function useFavoriteJobs(): readonly Job[] {
  const favorites = useNatsFavorites();
  const jobs = useNatsJobs();
  const overrides = useOverrides();
  return useMemo(() => mergeFavoriteOverrides(favorites, jobs, overrides), [favorites, jobs, overrides]);
}

export function useIsFavorite(jobGuid: string | null | undefined): boolean {
  const override = useOverrides().get(jobGuid ?? '');
  const isListed = useNatsData(({ favoriteJobGuids }) => favoriteJobGuids?.includes(jobGuid ?? '') ?? false);
  return Boolean(jobGuid) && (override?.isFavorite ?? isListed);
}

interface SetFavoriteOptions {
  onError?: (error: unknown) => void;
}

/**
 * Gives a function that marks a job as a favourite, or no longer. All screens show it at once; a change that the printer
 * refuses is taken back.
 */
export function useSetFavorite() {
  const latest = useLatest({ link: usePrinterLink(), setJobFavorite: useSetJobFavorite() });
  return useCallback(
    (jobGuid: string, isFavorite: boolean, { onError }: SetFavoriteOptions = {}) => {
      const { link, setJobFavorite } = latest.current;
      const serial = link?.natsSerial ?? '';
      const override: Override = { isFavorite };
      // a later decision about the same job stays
      const forget = () => {
        if (FavoriteOverrides.getState()[serial]?.get(jobGuid) === override) setOverride(serial, jobGuid, null);
      };
      setOverride(serial, jobGuid, override);

      async function send() {
        const done = await setJobFavorite.mutateAsync({ jobGuid, isFavorite });
        if (!done || !link) return;
        const isShown = () => link.dataStore.getState().favoriteJobGuids?.includes(jobGuid) === isFavorite;
        await storeReaches(link.dataStore, isShown, SHOWN_WITHIN_MS, new AbortController().signal);
      }
      void send().then(forget, (error: unknown) => {
        forget();
        onError?.(error);
      });
    },
    [latest],
  );
}

/** A favourite job in a list. */
export function fromNatsFavorite(job: Job): PrintCardRow {
  return { ...jobRow(job), key: job.guid };
}
