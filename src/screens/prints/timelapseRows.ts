/*
 * Turns prints of the printer's history into film rows, and film rows into what the list shows.
 * Rows are made first, then filtered by owner, outcome and name, and then sorted and put into
 * periods counted from a given day. These functions change neither their input nor any shared
 * state, so callers can memoize the results.
 */
import { timestampMs } from '@bufbuild/protobuf/wkt';

import type { AssetReference } from '../../media/fetchNatsAssetUri';
import type { PrintResult } from '../../printer/model/normalizedStatus';
import { fromNatsHistory as fromPrint } from '../../prints/printCardRow';
import { filterByOwner } from '../../prints/printsScope';
import type { PrintVotes } from '../../prints/printVotes';
import type { Print } from '../../protocol/velmarin/devlane/shared/v1/print_pb';
import { pickAsset } from '../../realtime/assets/printAssets';
import type { NatsItemWithJob } from '../../realtime/broadcasts/jobCollections';

const DAY_MS = 86_400_000;

/** A print that was filmed. */
export interface TimelapseRow {
  /** Of the run. */
  guid: string;
  jobGuid: string;
  /**
   * Empty when the job has neither a name nor a label.
   */
  name: string;
  thumbnailReference: AssetReference | null;
  postPrintPhotoReference: AssetReference | null;
  materialName: string;
  volumeMl: number | null;
  /** How long it took, as far as that is known. */
  estimatedMs: number | null;
  outcome: PrintResult | null;
  /** When it ended; 0 when nobody knows. */
  dateMs: number;
  ownerUsername: string | null;
}

/** From the newest to the oldest. */
const BUCKETS = ['TODAY', 'THIS_WEEK', 'LAST_WEEK', 'LAST_30_DAYS', 'OLDER'] as const;
export type TimelapseBucket = (typeof BUCKETS)[number];

export const BUCKET_I18N = {
  TODAY: 'timelapses.bucket.today',
  THIS_WEEK: 'timelapses.bucket.thisWeek',
  LAST_WEEK: 'timelapses.bucket.lastWeek',
  LAST_30_DAYS: 'timelapses.bucket.last30Days',
  OLDER: 'timelapses.bucket.older',
} as const satisfies Record<TimelapseBucket, string>;

export type TimelapseSort = 'dateNewest' | 'dateOldest';

interface TimelapseSection {
  bucket: TimelapseBucket;
  data: TimelapseRow[];
}

/** Null for a print without a film, or that could not be opened. */
export function fromNatsHistory(entry: NatsItemWithJob<Print>, votes?: PrintVotes): TimelapseRow | null {
  const { item: print, job } = entry;
  // Both guids are needed to open the detail, so a print that lacks one is left out like a print
  // without a video.
  if (!print.guid || !job.guid || !pickAsset(print.assets, 'video')) return null;
  const row = fromPrint(entry, votes);
  const { printFinishedDate: finished, printStartDate: started } = print;
  return {
    guid: print.guid,
    jobGuid: job.guid,
    name: job.name || job.userCustomLabel,
    thumbnailReference: row.thumbnailReference ?? null,
    postPrintPhotoReference: row.postPrintPhotoReference ?? null,
    materialName: row.materialName,
    volumeMl: row.volumeMl,
    estimatedMs: row.estimatedMs,
    outcome: row.result ?? null,
    dateMs: (finished && timestampMs(finished)) || (started && timestampMs(started)) || 0,
    ownerUsername: row.ownerUsername,
  };
}

export function toTimelapseRows(entries: readonly NatsItemWithJob<Print>[], votes?: PrintVotes): TimelapseRow[] {
  // A null becomes an empty array, which `flatMap` drops, so the result can be shorter than the
  // input.
  return entries.flatMap((entry) => fromNatsHistory(entry, votes) ?? []);
}

/** An empty set of outcomes lets all of them through. */
export function filterRows(
  rows: readonly TimelapseRow[],
  query: string,
  outcomes: ReadonlySet<PrintResult>,
  ownerUsername: string | null | undefined,
): readonly TimelapseRow[] {
  // Lowered here and in the names, so " Owl " finds "Garden OWL". Without words the test for the
  // name passes for any row, as each string includes the empty one.
  const words = query.trim().toLowerCase();
  const ownRows = filterByOwner(rows, ownerUsername);
  // Returns the rows of the owner filter uncopied when nothing else is asked. Below, a row without
  // an outcome drops out as soon as one outcome is chosen.
  if (!words && outcomes.size === 0) return ownRows;
  return ownRows.filter(
    ({ name, outcome }) =>
      (outcomes.size === 0 || (outcome !== null && outcomes.has(outcome))) && name.toLowerCase().includes(words),
  );
}

export function getBucket(dateMs: number, now: Date): TimelapseBucket {
  // Zero means unknown and not 1970, so it goes to the oldest period before any date is compared.
  if (dateMs === 0) return 'OLDER';
  const today = new Date(now.getFullYear(), now.getMonth(), now.getDate()).getTime();
  // Weeks begin on Sunday, where `getDay()` is 0. On a Wednesday it is 3, which leads three days
  // back. On a Sunday this equals `today`, so nothing falls under THIS_WEEK.
  const thisWeek = today - now.getDay() * DAY_MS;
  if (dateMs >= today) return 'TODAY';
  if (dateMs >= thisWeek) return 'THIS_WEEK';
  if (dateMs >= thisWeek - 7 * DAY_MS) return 'LAST_WEEK';
  // The borders are tested from the newest to the oldest, and the first that fits wins. A film
  // from 8 days ago may thus still belong to LAST_WEEK, although it is also within 30 days.
  return dateMs >= today - 30 * DAY_MS ? 'LAST_30_DAYS' : 'OLDER';
}

export function buildSections(rows: readonly TimelapseRow[], sort: TimelapseSort, now: Date): TimelapseSection[] {
  const direction = sort === 'dateNewest' ? -1 : 1;
  // Sorts a copy, as `sort` works in place and the rows belong to the caller. The sort is stable,
  // so equal dates keep their order in both directions.
  const sorted = [...rows].sort((a, b) => direction * (a.dateMs - b.dateMs));
  const sections = BUCKETS.map((bucket): TimelapseSection => ({ bucket, data: [] }));
  // Rows arrive sorted, so pushing them keeps each section in order.
  for (const row of sorted) sections[BUCKETS.indexOf(getBucket(row.dateMs, now))]!.data.push(row);
  // The rows within the sections already run from old to new, so only the sections themselves are
  // turned round.
  if (sort === 'dateOldest') sections.reverse();
  return sections.filter(({ data }) => data.length > 0);
}
