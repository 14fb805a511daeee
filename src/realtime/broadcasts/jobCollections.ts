import type { Job } from '../../protocol/velmarin/devlane/shared/v1/job_pb';
import type { Print } from '../../protocol/velmarin/devlane/shared/v1/print_pb';
import type { PrintQueueItem } from '../../protocol/velmarin/devlane/shared/v1/print_queue_item_pb';
import { activePrintOf } from './activePrint';
import type { NatsDataState } from './dataStore';

export interface NatsItemWithJob<Item> {
  item: Item;
  job: Job;
}

export interface NatsJobResolution {
  resolved: { job: Job; print: Print | null } | null;
  /** nothing more will come: the job was found, or its absence is known */
  settled: boolean;
}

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

type ResolutionSource = Pick<NatsDataState, 'jobs' | 'printHistory' | 'status'>;

export function resolveJob(
  { jobs, printHistory, status }: ResolutionSource,
  isConnected: boolean,
  jobGuid: string,
  printGuid: string | undefined,
): NatsJobResolution {
  const job = (jobGuid && jobs?.find(({ guid }) => guid === jobGuid)) || null;
  const settled = !jobGuid || !isConnected || job !== null || jobs !== null;
  if (!job) return { resolved: null, settled };
  const print = printGuid ? findPrint({ jobs, printHistory, status }, jobGuid, printGuid) : null;
  return { resolved: { job, print }, settled };
}

function findPrint({ jobs, printHistory, status }: ResolutionSource, jobGuid: string, printGuid: string): Print | null {
  const finished = printHistory?.find((print) => print.guid === printGuid && print.jobGuid === jobGuid);
  if (finished) return finished;
  const running = activePrintOf(jobs ?? [], status);
  return running.printGuid === printGuid ? running.activePrint : null;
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
