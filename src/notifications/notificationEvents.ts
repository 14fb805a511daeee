import { useQuery } from '@tanstack/react-query';

import { customInstance } from '../session/restClient';

/** What the service reports of one event. It sends more than the app reads. */
export interface SkyhubEvent {
  id: string | number;
  type: string;
  /** Missing counts as unread. */
  was_read?: boolean;
  created_at: string;
}

interface EventPage {
  results: SkyhubEvent[];
  /** Null on the last page. */
  next: unknown;
}

const EVENTS_PATH = '/skyhub/v1/my/events/';

const PAGE_SIZE = 20;

/** How many of the newest events of all printers are unread. */
export function useUnreadEventCount(): number {
  const { data = 0 } = useQuery({
    queryKey: [EVENTS_PATH, 'unread-count'],
    queryFn: ({ signal }) => fetchEventPage(1, signal),
    select: countUnread,
  });
  return data;
}

function countUnread({ results }: EventPage): number {
  return results.filter(({ was_read: wasRead }) => !wasRead).length;
}

async function fetchEventPage(page: number, signal: AbortSignal): Promise<EventPage> {
  const reply = await customInstance<Partial<EventPage> | string>({
    url: `${EVENTS_PATH}?page=${page}&per_page=${PAGE_SIZE}`,
    method: 'GET',
    signal,
  });
  // A hotel network's sign-in page must not replace what is known.
  if (typeof reply !== 'object' || !Array.isArray(reply?.results)) throw new Error('The reply holds no events');
  return { results: reply.results, next: reply.next ?? null };
}
