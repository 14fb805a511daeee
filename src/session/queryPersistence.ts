import { createAsyncStoragePersister } from '@tanstack/query-async-storage-persister';
import type { Query, QueryClient, QueryKey } from '@tanstack/react-query';
import {
  type PersistQueryClientOptions,
  persistQueryClientRestore,
  persistQueryClientSubscribe,
} from '@tanstack/react-query-persist-client';

import { errorText } from '../lib/errorText';
import { storage } from '../platform/storage';

export const MAX_AGE_MS = 86_400_000;

const STORAGE_KEY = 'queryCache';
const CACHE_BUSTER = 'v2';
const WRITE_INTERVAL_MS = 2000;

/** From a sign-out to the next sign-in nothing is written, however the cache changes meanwhile. */
let suspended = false;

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

/** Successful REST queries, whose keys begin with their path. Photos on demand are of the moment. */
export function shouldPersist({ queryKey, state }: Pick<Query, 'queryKey' | 'state'>): boolean {
  const [path, ...rest] = queryKey;
  return (
    state.status === 'success' &&
    typeof path === 'string' &&
    path.startsWith('/skyhub/') &&
    !rest.includes('photoondemand')
  );
}

const persistOptions: Omit<PersistQueryClientOptions, 'queryClient'> = {
  persister: queryPersister,
  maxAge: MAX_AGE_MS,
  buster: CACHE_BUSTER,
  dehydrateOptions: { shouldDehydrateQuery: shouldPersist, shouldDehydrateMutation: () => false },
};

/**
 * Fills the cache with what an earlier run has stored, as far as it can still be read, and stores its changes from then
 * on. Never fails.
 */
export async function restoreQueryCache(
  queryClient: QueryClient,
  read: (queryKey: QueryKey, data: unknown) => unknown,
): Promise<void> {
  const options = { ...persistOptions, queryClient };
  try {
    await persistQueryClientRestore(options);
    const cache = queryClient.getQueryCache();
    for (const query of cache.getAll()) {
      const data = read(query.queryKey, query.state.data);
      if (data === undefined) cache.remove(query);
      else query.setState({ ...query.state, data });
    }
    // It shows at once and is old: whoever reads it fetches it again.
    await queryClient.invalidateQueries({ refetchType: 'none' });
  } catch {
    // an unreadable snapshot is none, and the restore has removed it
  }
  persistQueryClientSubscribe(options);
}

export async function clearPersistedQueryCache(): Promise<void> {
  suspended = true;
  try {
    await storage.deleteItemAsync(STORAGE_KEY);
  } catch (error) {
    console.warn('[queryPersistence] removing the persisted cache failed:', errorText(error));
  }
}

export function resumeQueryPersistence(): void {
  suspended = false;
}
