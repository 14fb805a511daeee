import { type QueryClient, replaceEqualDeep, useMutation, useQuery, useQueryClient } from '@tanstack/react-query';

import { HttpError } from '../lib/http';
import { flag, id, mainList, needed, number, record, type Shape, text, type ValueOf } from '../lib/shapes';
import { readRest } from '../session/readRest';
import { reportRestFailure } from '../session/restFailure';
import { sendRest } from '../session/restClient';
import { SessionChangedError } from '../session/sessionGate';
import { readPrintRun } from './prints';

const event = record({
  id: needed(id),
  type: text,
  /** Missing counts as unread. */
  was_read: flag,
  created_at: text,
  /** Serial. */
  printer: text,
  message: text,
  resolution_type: text,
  print_run: readPrintRun,
});

const readEventPage = record({
  results: needed(mainList(event, 'id')),
  /** Address of the next page; absent on the last one. */
  next: text,
});

/** What the app keeps of the pages that it has loaded. */
const knownEvents = record({
  results: needed(mainList(event, 'id')),
  /** Number of the page that continues the list; absent when there is none. */
  nextPage: number,
});

export type SkyhubEvent = ValueOf<typeof event>;
type KnownEvents = ValueOf<typeof knownEvents>;

export const EVENTS_KEY = ['/skyhub/v1/my/events/'] as const;

const PAGE_SIZE = 20;

/**
 * What the phone remembers from its last run: the newest page. The others are asked for again, since the addresses of
 * their pictures expire and another phone may have read them. And the list would grow with every day.
 */
export const readKnownEvents: Shape<KnownEvents> = (value) => {
  const known = knownEvents(value);
  if (!known || known.results.length <= PAGE_SIZE) return known;
  return { results: known.results.slice(0, PAGE_SIZE), nextPage: 2 };
};

const MINUTE_MS = 60_000;

interface Seen {
  /** Whether the user looks: then it is kept up to date, else nobody asks for it. Left out, it is loaded once. */
  isSeen?: boolean;
}

/** What has just come is not asked again when he comes to look. */
const whileSeen = ({ isSeen }: Seen) =>
  ({
    enabled: isSeen ?? true,
    refetchInterval: isSeen && MINUTE_MS,
    staleTime: MINUTE_MS / 2,
    refetchOnWindowFocus: 'always',
  }) as const;

export const isUnread = ({ was_read: wasRead }: SkyhubEvent) => !wasRead;

interface PageRequest {
  page: number;
  printer?: string | null;
  signal?: AbortSignal;
}

async function fetchEventPage({ page, printer, signal }: PageRequest): Promise<KnownEvents> {
  const params = { page, per_page: PAGE_SIZE, ...(printer && { printer }) };
  const { results, next } = await readRest({ url: EVENTS_KEY[0], params, signal }, readEventPage);
  return next === undefined ? { results } : { results, nextPage: page + 1 };
}

const eventsKey = (printer: string | null) => [...EVENTS_KEY, { printer }];

/**
 * The events of one printer or, with null, of all, newest first. Loading them anew asks for the newest page alone: what is
 * known of the older ones stays behind it.
 */
export function useEvents(printer: string | null, seen: Seen = {}) {
  const queryClient = useQueryClient();
  const queryKey = eventsKey(printer);
  return useQuery({
    queryKey,
    queryFn: async ({ signal }) => {
      const newest = await fetchEventPage({ page: 1, printer, signal });
      // an older page may have come meanwhile
      return withNewest(queryClient.getQueryData<KnownEvents>(queryKey), newest);
    },
    // it compares by place, and a new event moves all others
    structuralSharing: false,
    ...whileSeen(seen),
    retry: 1,
    meta: { failure: { op: 'load-notifications' } },
  });
}

/** Adds the page of this number, the `nextPage`, to them. */
export function useMoreEvents(printer: string | null) {
  const queryClient = useQueryClient();
  return useMutation({
    async mutationFn(page: number) {
      const next = await fetchEventPage({ page, printer });
      const queryKey = eventsKey(printer);
      // it says nothing about how new the first page is
      const updatedAt = queryClient.getQueryState(queryKey)?.dataUpdatedAt;
      queryClient.setQueryData<KnownEvents>(queryKey, (known) => known && withNextPage(known, page, next), {
        updatedAt,
      });
    },
    // a second try after the sign-out would ask in the next user's name
    retry: (failures, error) => failures < 1 && !(error instanceof SessionChangedError),
    onError: (error) => reportRestFailure('load-notifications', error, 'inline'),
  });
}

/** An event in which nothing has changed stays the same object: its card is not drawn again. */
function withNewest(known: KnownEvents | undefined, { results, nextPage }: KnownEvents): KnownEvents {
  const before = new Map(known?.results.map((entry) => [entry.id, entry]));
  const newest = results.map((entry) => replaceEqualDeep(before.get(entry.id), entry));
  const ids = new Set(results.map((entry) => entry.id));
  const lastInBoth = known?.results.map((entry) => ids.has(entry.id)).lastIndexOf(true) ?? -1;
  // so much has happened that events are missing between the two, or there are no older ones
  if (!known || lastInBoth < 0 || nextPage === undefined) return { results: newest, nextPage };
  return { ...known, results: [...newest, ...known.results.slice(lastInBoth + 1)] };
}

/** An event that has moved to this page since the one before it came is there already. */
function withNextPage(known: KnownEvents, page: number, next: KnownEvents): KnownEvents {
  if (known.nextPage !== page) return known;
  const ids = new Set(known.results.map((entry) => entry.id));
  return { ...next, results: [...known.results, ...next.results.filter((entry) => !ids.has(entry.id))] };
}

/** Those among the newest events of all printers. */
export function useUnreadEvents(seen: Seen = {}) {
  return useNewestEvents(unreadEvents, seen);
}

export function useUnreadEventCount(seen: Seen = {}): number {
  return useNewestEvents(countUnread, seen).data ?? 0;
}

const unreadEvents = ({ results }: KnownEvents) => results.filter(isUnread);
const countUnread = (known: KnownEvents) => unreadEvents(known).length;

function useNewestEvents<T>(select: (known: KnownEvents) => T, seen: Seen) {
  return useQuery({
    queryKey: [...EVENTS_KEY, 'unread-count'],
    queryFn: ({ signal }) => fetchEventPage({ page: 1, signal }),
    ...whileSeen(seen),
    select,
  });
}

export function useMarkAllAsRead() {
  const queryClient = useQueryClient();
  return useMutation({
    async mutationFn() {
      const markAll = () => sendRest({ method: 'PUT', url: EVENTS_KEY[0], data: { mark_all_as_read: 'True' } });
      await markAll().catch((error: unknown) => {
        // Only the reply may be lost, and a second time does no harm.
        if (error instanceof HttpError && error.code === 'network') return markAll();
        throw error;
      });
      setRead(queryClient, true);
      void queryClient.invalidateQueries({ queryKey: EVENTS_KEY });
    },
    meta: { failure: { op: 'mark-all-read' } },
  });
}

/** Shows at once, in every list and count, and is taken back when it fails. */
export function useMarkEventAsRead() {
  const queryClient = useQueryClient();
  return useMutation({
    async mutationFn(eventId: SkyhubEvent['id']) {
      const isLoading = queryClient.isFetching({ queryKey: EVENTS_KEY }) > 0;
      // what is under way still calls it unread
      await queryClient.cancelQueries({ queryKey: EVENTS_KEY });
      setRead(queryClient, true, eventId);
      try {
        await sendRest({ method: 'PUT', url: EVENTS_KEY[0], data: { events: [eventId] } });
      } catch (error) {
        if (error instanceof SessionChangedError) throw error;
        setRead(queryClient, false, eventId);
        void queryClient.invalidateQueries({ queryKey: EVENTS_KEY });
        throw error;
      }
      if (isLoading) void queryClient.invalidateQueries({ queryKey: EVENTS_KEY });
    },
  });
}

function setRead(queryClient: QueryClient, wasRead: boolean, eventId?: SkyhubEvent['id']): void {
  for (const [queryKey, known] of queryClient.getQueriesData<KnownEvents>({ queryKey: EVENTS_KEY })) {
    if (!known) continue;
    const isMeant = (entry: SkyhubEvent) => isUnread(entry) === wasRead && (eventId ?? entry.id) === entry.id;
    const results = known.results.map((entry) => (isMeant(entry) ? { ...entry, was_read: wasRead } : entry));
    const updatedAt = queryClient.getQueryState(queryKey)?.dataUpdatedAt;
    queryClient.setQueryData<KnownEvents>(queryKey, { ...known, results }, { updatedAt });
  }
}
