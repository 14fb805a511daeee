import { createAsyncStoragePersister } from '@tanstack/query-async-storage-persister';
import type { Query, QueryClient, QueryKey } from '@tanstack/react-query';
import {
  type PersistQueryClientOptions,
  persistQueryClientRestore,
  persistQueryClientSubscribe,
} from '@tanstack/react-query-persist-client';

import { errorText } from '../lib/errorText';
import { deviceSession } from '../platform/deviceSession';
import { storage } from '../platform/storage';
import { isRefused } from './restFailure';

/** What was once known counts for this long, by the time of its own data. */
export const MAX_AGE_MS = 86_400_000;

const STORAGE_KEY = 'queryCache';
const CACHE_BUSTER = 'v2';
const WRITE_INTERVAL_MS = 2000;

/** From a sign-out to the next sign-in nothing is written, however the cache changes meanwhile. */
let suspended = false;
let stopStoring = () => {};

export const queryPersister = createAsyncStoragePersister({
  key: STORAGE_KEY,
  throttleTime: WRITE_INTERVAL_MS,
  storage: {
    getItem: (key) => storage.getItemAsync(key),
    setItem: async (key, value) => {
      if (!suspended) {
        await storage.setItemAsync(key, value);
      }
    },
    removeItem: (key) => storage.deleteItemAsync(key),
  },
});

/**
 * REST replies, whose keys begin with their path. A later failure takes nothing away from what was known, unless the
 * service refuses it now. Photos on demand are of the moment.
 */
export function shouldPersist({ queryKey, state }: Pick<Query, 'queryKey' | 'state'>): boolean {
  const [path, ...rest] = queryKey;
  return (
    state.data !== undefined &&
    !isRefused(state.error) &&
    typeof path === 'string' &&
    path.startsWith('/skyhub/') &&
    !rest.includes('photoondemand')
  );
}

const persistOptions = (queryClient: QueryClient): PersistQueryClientOptions => ({
  queryClient,
  persister: queryPersister,
  maxAge: MAX_AGE_MS,
  /** Of the moment in which it is written: another session may have begun since then. */
  get buster() {
    const session = deviceSession.id();
    return session ? `${CACHE_BUSTER} ${session}` : CACHE_BUSTER;
  },
  dehydrateOptions: { shouldDehydrateQuery: shouldPersist, shouldDehydrateMutation: () => false },
});

/**
 * Fills the cache with what an earlier run has stored, as far as it can still be read, and stores its changes from then
 * on. Never fails.
 */
export async function restoreQueryCache(
  queryClient: QueryClient,
  read: (queryKey: QueryKey, data: unknown) => unknown,
): Promise<void> {
  const options = persistOptions(queryClient);
  stopStoring();
  try {
    await persistQueryClientRestore(options);
    readAgain(queryClient, read);
    // It shows at once and is old: whoever reads it fetches it again.
    await queryClient.invalidateQueries({ refetchType: 'none' });
  } catch {
    // an unreadable snapshot is none, and the restore has removed it
  }
  stopStoring = persistQueryClientSubscribe(options);
}

function readAgain(queryClient: QueryClient, read: (queryKey: QueryKey, data: unknown) => unknown): void {
  const cache = queryClient.getQueryCache();
  for (const query of cache.getAll()) {
    const isOld = Date.now() - query.state.dataUpdatedAt > MAX_AGE_MS;
    const data = isOld ? undefined : read(query.queryKey, query.state.data);
    if (data === undefined) cache.remove(query);
    else query.setState({ data, status: 'success', error: null });
  }
}

export function suspendQueryPersistence(): void {
  suspended = true;
}

export async function clearPersistedQueryCache(): Promise<void> {
  suspendQueryPersistence();
  try {
    await storage.deleteItemAsync(STORAGE_KEY);
  } catch (error) {
    console.warn('[queryPersistence] removing the persisted cache failed:', errorText(error));
  }
}

export function resumeQueryPersistence(): void {
  suspended = false;
}
