/*
 * Finds a job in the live print queue and derives its start block from the queue item, the job and
 * the printer's normalized readiness.
 */
import { useNatsPrintQueueWithJobs, useNatsStatus } from '../../realtime/broadcasts/useNatsData';
import { normalizeReadinessFromNats } from '../model/normalizeNats';
import { queueItemStartBlock } from '../model/normalizeNatsPrints';
import type { StartBlock } from '../model/normalizedStatus';

/**
 * `canStart` is undefined and not false, so callers can tell "not known" from "blocked".
 */
const NOTHING_KNOWN: StartBlock = { canStart: undefined, reason: null, warning: null, materialMismatch: null };

/** Whether the printer can start the job that waits in its queue, and why not. */
export function useJobStartBlock(jobGuid: string): StartBlock {
  const queue = useNatsPrintQueueWithJobs();
  const readiness = normalizeReadinessFromNats(useNatsStatus());
  // An empty guid skips the search and ends in NOTHING_KNOWN, as does a job that is not in the
  // queue.
  const queued = jobGuid && queue.find(({ job }) => job.guid === jobGuid);
  return queued ? queueItemStartBlock(queued.item, queued.job, readiness) : NOTHING_KNOWN;
}
