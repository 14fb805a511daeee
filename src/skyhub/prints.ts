import { type QueryClient, replaceEqualDeep, useQuery } from '@tanstack/react-query';

import { either, id, list, mainList, needed, number, record, text, type ValueOf } from '../lib/shapes';
import { readRest } from '../session/readRest';
import { isRefused } from '../session/restFailure';
import { sendRest } from '../session/restClient';
import { ImpossibleSegmentError, restPath } from '../session/restPath';

const RUN_FIELDS = {
  guid: text,
  name: text,
  user_custom_label: text,
  status: text,
  /** While the run waits for a resolution, its type. */
  message: text,
  /** Serial. */
  printer: text,
  group: record({ id, name: text }),
  cloud_queue_item: record({ cloud_queue: record({ name: text }) }),
  /** Counted from 0. */
  currently_printing_layer: number,
  layer_count: number,
  elapsed_duration_ms: number,
  estimated_time_remaining_ms: number,
  estimated_duration_ms: number,
  created_at: text,
  print_started_at: text,
  print_finished_at: text,
  print_thumbnail: record({ thumbnail: text }),
  post_print_photo_url: text,
  timelapse_video_url: text,
  material: text,
  material_name: text,
  volume_ml: number,
  layer_thickness_mm: number,
  user: record({ username: text, first_name: text, last_name: text }),
  print_settings_name: text,
  parts: list(record({ guid: text, name: text, display_name: text, volume_ml: number })),
  /** The user's vote: "SUCCESS" or "FAILURE". */
  print_run_success: record({ print_run_success: text }),
};

/** One run of a print, as the service tells of it everywhere. */
export const readPrintRun = record(RUN_FIELDS);
export type SkyhubPrintRun = ValueOf<typeof readPrintRun>;

/** Of the prints endpoints, where a run without its guid could neither be opened nor voted on. */
const identifiedRun = record({ ...RUN_FIELDS, guid: needed(text) });
const runs = record({ results: needed(mainList(identifiedRun, 'guid')) });
export const readPrints = either(identifiedRun, runs);
export type SkyhubPrint = ValueOf<typeof identifiedRun>;

/** Begins the key of every query for prints: one vote makes all of them stale. */
export const PRINTS_KEY = ['/skyhub/v1/my/prints/'] as const;

const HISTORY_LENGTH = 30;
/** How often the service is asked for a print that goes on. */
const RUNNING_INTERVAL_MS = 30_000;
const LAST_STATUSES: ReadonlySet<string | undefined> = new Set(['FINISHED', 'ABORTED', 'ERROR']);

/** Nothing about its course will change any more. */
export const isRunOver = ({ status, print_finished_at }: SkyhubPrintRun): boolean =>
  Boolean(print_finished_at) || LAST_STATUSES.has(status);

/**
 * A print, or null when the service has none of that guid for this user. It is asked for whenever it comes to the screen,
 * and again and again while it is there and not over. Asks for nothing without a guid.
 */
export function usePrint(printRunGuid: string | null | undefined, isOnScreen: boolean) {
  return useQuery({
    queryKey: [...PRINTS_KEY, printRunGuid],
    queryFn: ({ signal }) => loadPrint(printRunGuid!, signal),
    enabled: Boolean(printRunGuid) && isOnScreen,
    refetchInterval: ({ state: { data } }) => (data && !isRunOver(data) ? RUNNING_INTERVAL_MS : false),
    retry: 1,
    meta: { failure: { op: 'load-print' } },
  });
}

async function loadPrint(printRunGuid: string, signal: AbortSignal): Promise<SkyhubPrint | null> {
  try {
    return await readRest({ url: restPath`/skyhub/v1/my/prints/${printRunGuid}/`, signal }, identifiedRun);
  } catch (error) {
    // a link can hold anything as a guid
    if (isRefused(error) || error instanceof ImpossibleSegmentError) return null;
    throw error;
  }
}

const completedRuns = ({ results }: ValueOf<typeof runs>) => results;

/** The printer's last completed prints, newest first. They are asked for each time when `enabled` becomes true. */
export function usePrinterHistory(serial: string, enabled: boolean) {
  const params = {
    printer: serial,
    completed: true,
    is_cleaning_mesh: false,
    order_by: '-date',
    limit: HISTORY_LENGTH,
  };
  return useQuery({
    queryKey: [...PRINTS_KEY, { printer: serial }],
    queryFn: ({ signal }) => readRest({ url: PRINTS_KEY[0], params, signal }, runs),
    select: completedRuns,
    enabled,
    retry: 1,
    meta: { failure: { op: 'load-printer-history' } },
  });
}

export interface PrintVote {
  serial: string;
  printRunGuid: string;
  vote: 'SUCCESS' | 'FAILURE';
}

/** Says whether a print has succeeded. Whoever sends it calls `noteVote` then. */
export async function submitPrintVote({ serial, printRunGuid, vote }: PrintVote): Promise<void> {
  await sendRest({
    url: restPath`/skyhub/v1/my/printers/${serial}/printsuccess/`,
    method: 'POST',
    data: { print_run: printRunGuid, print_run_success: vote },
  });
}

/** Writes a vote that was taken into all that the app keeps of the run, and loads that anew. Ends when this is there. */
export async function noteVote(
  queryClient: QueryClient,
  { printRunGuid, vote }: Omit<PrintVote, 'serial'>,
): Promise<void> {
  const withVote = (data: unknown): unknown => {
    if (Array.isArray(data)) return data.map(withVote);
    if (!isPlainObject(data)) return data;
    const fields = Object.fromEntries(Object.entries(data).map(([name, value]) => [name, withVote(value)]));
    return fields.guid === printRunGuid ? { ...fields, print_run_success: { print_run_success: vote } } : fields;
  };
  const queries = queryClient.getQueryCache().getAll();
  const replies = queries.filter(({ queryKey: [path] }) => String(path).startsWith('/skyhub/'));
  const loadings = replies.map(async (query) => {
    const { data } = query.state;
    const told = replaceEqualDeep(data, withVote(data));
    if (told === data) return;
    query.setState({ data: told });
    // also in place of a reply under way, which can be older than the vote
    await queryClient.invalidateQueries({ queryKey: query.queryKey, exact: true });
  });
  await Promise.all(loadings);
}

/** Unlike a date, which some replies are read into. */
const isPlainObject = (data: unknown): data is object =>
  typeof data === 'object' && data !== null && Object.getPrototypeOf(data) === Object.prototype;
