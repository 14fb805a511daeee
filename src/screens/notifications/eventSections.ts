import type { SkyhubEvent } from '../../skyhub/events';

/** In the order of the list. */
const TIME_BUCKETS = ['today', 'yesterday', 'thisWeek', 'lastWeek', 'last30Days', 'older'] as const;

export type TimeBucket = (typeof TIME_BUCKETS)[number];

interface EventSection {
  bucket: TimeBucket;
  data: SkyhubEvent[];
}

const DAY_MS = 86_400_000;

/** Counts spans of 24 hours back from the last midnight; weeks begin on Sunday. */
export function timeBuckets(now: Date): (createdAt: string | undefined) => TimeBucket {
  const midnight = new Date(now).setHours(0, 0, 0, 0);
  const weekStart = midnight - now.getDay() * DAY_MS;
  return (createdAt) => {
    const time = Date.parse(createdAt ?? '');
    if (time >= midnight) return 'today';
    if (time >= midnight - DAY_MS) return 'yesterday';
    if (time >= weekStart) return 'thisWeek';
    if (time >= weekStart - 7 * DAY_MS) return 'lastWeek';
    if (time >= midnight - 30 * DAY_MS) return 'last30Days';
    return 'older';
  };
}

export function groupEventsByTime(events: readonly SkyhubEvent[], now: Date): EventSection[] {
  const bucketOf = timeBuckets(now);
  const buckets = new Map<TimeBucket, SkyhubEvent[]>(TIME_BUCKETS.map((bucket) => [bucket, []]));
  for (const event of events) buckets.get(bucketOf(event.created_at))!.push(event);
  return Array.from(buckets, ([bucket, data]) => ({ bucket, data })).filter(({ data }) => data.length > 0);
}

/** They tell of the account, not of printers, and show elsewhere, if at all. */
const HIDDEN_EVENT_TYPES: readonly (string | undefined)[] = [
  'GROUP_INVITATION',
  'AUTO_ADD_USER_TO_GROUP',
  'USER_REMOVED_FROM_GROUP',
  'YEAR_IN_REVIEW_EMAIL',
];

/** The events that have a card. No serials means all printers. */
export function listedEvents(events: readonly SkyhubEvent[], serials: ReadonlySet<string>): SkyhubEvent[] {
  return events.filter(
    ({ type, printer }) =>
      !HIDDEN_EVENT_TYPES.includes(type) && (serials.size === 0 || (printer !== undefined && serials.has(printer))),
  );
}
