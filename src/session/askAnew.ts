import { onlineManager, type QueryClient, type QueryKey, QueryObserver } from '@tanstack/react-query';

import { HttpError } from '../lib/http';
import { sleep } from '../lib/sleep';
import { assertSameSession, getSessionGeneration } from './sessionGate';

const VERDICT_WAIT_MS = 10_000;
const VERDICT_PAUSE_MS = 2000;

/**
 * What the service says now to a query in use; undefined when it says nothing in that time. Without a network the
 * question waits for one, where `refetchQueries` would end at once, and what the cache then holds is old.
 */
export async function askAnew<T>(client: QueryClient, queryKey: QueryKey, withinMs: number): Promise<T | undefined> {
  const session = getSessionGeneration();
  const query = client.getQueryCache().find<T>({ queryKey });
  if (!query) return undefined;
  // An answer that is on its way can be older than the question.
  void query.cancel({ silent: true });
  // Should the screens that use the query go meanwhile, its last observer would end it with the old answer.
  const listener = new QueryObserver(client, { ...query.options, queryKey, enabled: false });
  const stopListening = listener.subscribe(() => {});
  const answer = query.fetch().catch(() => undefined);
  const said = await Promise.race([answer, sleep(withinMs).then(() => undefined)]);
  stopListening();
  assertSameSession(session);
  return said;
}

/** Nothing was sent. */
export class OfflineError extends HttpError {
  constructor() {
    super({ url: '' }, { code: 'network' });
  }
}

/** Call it before a request whose lost reply would leave a doubt: without a network there is none, and nothing to wait for. */
export function needNetwork(): void {
  if (!onlineManager.isOnline()) throw new OfflineError();
}

/** Nobody knows whether a request has worked. Its cause is why the reply is missing. */
export class UnansweredError extends Error {
  override name = 'UnansweredError';

  constructor(cause: unknown) {
    super('Neither a reply nor its effect was seen', { cause });
  }
}

/** The service may have done what it was asked for all the same. */
export function isReplyLost(failure: unknown): boolean {
  if (!(failure instanceof HttpError)) return true;
  const { status = 500, cancelled } = failure;
  return status >= 500 && !cancelled;
}

/**
 * Whether a request worked whose reply leaves that open, by what the service says to a query. `judge` gives null when it
 * did not, and undefined when this answer does not tell either.
 */
export async function verdictOn<T, Effect>(
  failure: unknown,
  client: QueryClient,
  queryKey: QueryKey,
  judge: (said: T) => Effect | null | undefined,
): Promise<Effect | null | undefined> {
  const end = performance.now() + VERDICT_WAIT_MS;
  let verdict: Effect | null | undefined;
  for (;;) {
    const said = await askAnew<T>(client, queryKey, end - performance.now());
    if (said !== undefined) verdict = judge(said);
    if (verdict || !mayBeUnderWay(failure) || end - performance.now() <= VERDICT_PAUSE_MS) return verdict;
    await sleep(VERDICT_PAUSE_MS);
  }
}

/** The service can still be at work on a request for whose reply nobody waits any more. */
const mayBeUnderWay = (failure: unknown) =>
  failure instanceof HttpError && (failure.status === undefined || failure.status === 504);
