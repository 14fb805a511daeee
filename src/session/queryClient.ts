import { focusManager, MutationCache, onlineManager, QueryCache, QueryClient } from '@tanstack/react-query';
import { AppState, type AppStateStatus } from 'react-native';

import { isServiceFault } from '../lib/http';
import { subscribeNetwork } from '../platform/network';
import { MAX_AGE_MS, shouldPersist } from './queryPersistence';
import { classifyRestFailure, isQueryFailureShown, reportRestFailure } from './restFailure';

/** A query or mutation that names its operation here has its failures reported. */
interface QueryFailureMeta extends Record<string, unknown> {
  failure?: { op: string };
}

declare module '@tanstack/react-query' {
  interface Register {
    queryMeta: QueryFailureMeta;
    mutationMeta: QueryFailureMeta;
  }
}

const MAX_RETRIES = 3;

/** Hashes of the queries that were under way when the app last went to the background. */
const interrupted = new Set<string>();

const queryCache = new QueryCache({
  onError: (error, { meta, queryHash, state }) => {
    const cutOff = interrupted.has(queryHash) || AppState.currentState === 'background';
    if (meta?.failure && isQueryFailureShown(state.data !== undefined, cutOff)) {
      reportRestFailure(meta.failure.op, error, 'inline');
    }
  },
});

queryCache.subscribe((event) => {
  if (event.type === 'removed' || (event.type === 'updated' && event.action.type === 'fetch')) {
    interrupted.delete(event.query.queryHash);
  }
});

const mutationCache = new MutationCache({
  onError: (error, _variables, _result, { meta }) => {
    if (meta?.failure) {
      reportRestFailure(meta.failure.op, error, 'toast');
    }
  },
});

/** The one query cache of the process. */
export const queryClient = new QueryClient({
  queryCache,
  mutationCache,
  defaultOptions: {
    queries: { gcTime: MAX_AGE_MS, retry: isWorthRetrying },
    // What the user changes without a network fails at once. Waiting for one, it would be sent when he no longer expects it.
    mutations: { networkMode: 'always' },
  },
});

/** What the service turned down, it turns down again; the user then waits for nothing. */
function isWorthRetrying(failures: number, error: Error): boolean {
  const cause = classifyRestFailure(error);
  const isRefused = cause === 'client' && !isServiceFault(error);
  const final = cause === 'cancelled' || cause === 'unauthorised' || isRefused || error.name === 'SessionInactiveError';
  return failures < MAX_RETRIES && !final;
}

/** Queries wait while the network is gone, or not known to be there. */
export function followNetwork(): void {
  onlineManager.setEventListener((setOnline) => subscribeNetwork(({ connected }) => setOnline(connected === true)));
}

export function onAppStateChange(state: AppStateStatus): void {
  // Where the clock was set back meanwhile, what was loaded before would count as new until it has caught up.
  void queryClient.invalidateQueries({
    predicate: (query) => shouldPersist(query) && query.state.dataUpdatedAt > Date.now(),
    refetchType: 'none',
  });
  focusManager.setFocused(state === 'active');
  if (state === 'background') {
    queryCache
      .getAll()
      .filter((query) => query.state.fetchStatus !== 'idle')
      .forEach((query) => interrupted.add(query.queryHash));
  }
}
