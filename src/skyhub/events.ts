import { useQuery } from '@tanstack/react-query';

import { flag, id, list, needed, record, text, type ValueOf } from '../lib/shapes';
import { readRest } from '../session/readRest';

const event = record({
  id: needed(id),
  type: text,
  /** Missing counts as unread. */
  was_read: flag,
  created_at: text,
});

export const readEventPage = record({
  results: needed(list(event)),
  /** Address of the next page; absent on the last one. */
  next: text,
});

export type SkyhubEvent = ValueOf<typeof event>;
export type EventPage = ValueOf<typeof readEventPage>;

export const EVENTS_KEY = ['/skyhub/v1/my/events/'] as const;

const PAGE_SIZE = 20;

/** How many of the newest events of all printers are unread. */
export function useUnreadEventCount(): number {
  const { data = 0 } = useQuery({
    queryKey: [...EVENTS_KEY, 'unread-count'],
    queryFn: ({ signal }) => fetchEventPage(1, signal),
    select: countUnread,
  });
  return data;
}

function countUnread({ results }: EventPage): number {
  return results.filter(({ was_read: wasRead }) => !wasRead).length;
}

function fetchEventPage(page: number, signal: AbortSignal): Promise<EventPage> {
  return readRest({ url: EVENTS_KEY[0], params: { page, per_page: PAGE_SIZE }, signal }, readEventPage);
}
