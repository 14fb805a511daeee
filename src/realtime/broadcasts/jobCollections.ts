import type { Job } from '../../protocol/velmarin/devlane/shared/v1/job_pb';
import type { Print } from '../../protocol/velmarin/devlane/shared/v1/print_pb';
import type { PrintQueueItem } from '../../protocol/velmarin/devlane/shared/v1/print_queue_item_pb';
import { activePrintOf } from './activePrint';
import type { NatsDataState } from './dataStore';

export interface NatsItemWithJob<Item> {
  item: Item;
  job: Job;
}

/** What the printer tells of a job, and of the run of it that was asked for. */
type NatsJobResolution =
  | { state: 'found'; job: Job; print: Print | null }
  /** The printer has not said yet. */
  | { state: 'waiting' }
  /** It has no such job, or not that run of it. */
  | { state: 'missing' };

/** One list for every empty answer, so that its readers do not render again. */
export const EMPTY_LIST: readonly never[] = Object.freeze([]);

export function queueWithJobs(
  queue: readonly PrintQueueItem[] | null,
  jobs: readonly Job[] | null,
): readonly NatsItemWithJob<PrintQueueItem>[] {
  if (!queue || !jobs) return EMPTY_LIST;
  return joinJobs(queue, jobs, (item) => item.jobReadiness?.jobGuid ?? '');
}

export function historyWithJobs(
  history: readonly Print[] | null,
  jobs: readonly Job[] | null,
): readonly NatsItemWithJob<Print>[] | null {
  if (!history) return null;
  if (history.length === 0) return EMPTY_LIST;
  return jobs && joinJobs(history, jobs, (print) => print.jobGuid);
}

export function favoriteJobs(guids: readonly string[] | null, jobs: readonly Job[] | null): readonly Job[] {
  if (!guids || !jobs) return EMPTY_LIST;
  const byGuid = indexByGuid(jobs);
  return guids.flatMap((guid) => byGuid.get(guid) ?? []);
}

/** Undefined while the history is not known, null when the print is known not to be in it. */
export function historyPrint(history: readonly Print[] | null, printGuid: string): Print | null | undefined {
  if (!history) return undefined;
  return (printGuid && history.find((print) => print.guid === printGuid)) || null;
}

export type JobSource = Pick<NatsDataState, 'jobs' | 'printHistory' | 'printQueue' | 'status'>;

/** A run that the printer does not know is missing: the job alone would pass for one that has not run. */
export function resolveJob(
  { jobs, printHistory, status }: JobSource,
  jobGuid: string,
  printGuid: string | null,
): NatsJobResolution {
  const job = jobs?.find(({ guid }) => guid === jobGuid);
  if (!job) return { state: jobs ? 'missing' : 'waiting' };
  if (!printGuid) return { state: 'found', job, print: null };
  const past = printHistory?.find((print) => print.guid === printGuid && print.jobGuid === jobGuid);
  const running = activePrintOf(jobs ?? EMPTY_LIST, status);
  const print = past ?? (running.printGuid === printGuid ? running.activePrint : null);
  if (print) return { state: 'found', job, print };
  return { state: printHistory ? 'missing' : 'waiting' };
}

/**
 * The run that has come of a job: the printer works on it. While another copy of the job still waits in the queue, the
 * run counts only when it is not the one that was `known` before; of a job that was opened by its entry of the queue, only
 * that one counts. Undefined while that cannot be told.
 */
export function runOfJob(
  { printQueue, status }: JobSource,
  { jobGuid, queueItemGuid }: { jobGuid: string; queueItemGuid?: string },
  known: string | null | undefined,
): string | null | undefined {
  const running = activePrintOf(EMPTY_LIST, status);
  if (running.jobGuid !== jobGuid || !running.printGuid) return null;
  if (known !== undefined && running.printGuid !== known) return running.printGuid;
  if (!printQueue) return undefined;
  const waits = (item: PrintQueueItem) =>
    item.jobReadiness?.jobGuid === jobGuid && (queueItemGuid === undefined || item.queueItemGuid === queueItemGuid);
  return printQueue.some(waits) ? null : running.printGuid;
}

function joinJobs<Item>(
  items: readonly Item[],
  jobs: readonly Job[],
  jobGuidOf: (item: Item) => string,
): NatsItemWithJob<Item>[] {
  const byGuid = indexByGuid(jobs);
  return items.flatMap((item) => {
    const job = byGuid.get(jobGuidOf(item));
    return job ? [{ item, job }] : [];
  });
}

function indexByGuid(jobs: readonly Job[]): Map<string, Job> {
  return new Map(jobs.map((job) => [job.guid, job]));
}
