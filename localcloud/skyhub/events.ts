/*
 * Serves an account its events page by page and marks them as read. Both routes go through one
 * visibility filter, so an id in the body that belongs to an event hidden from the account has no
 * effect. Who has read an event is kept on the event as a set of account ids, which becomes a
 * plain flag for the asking account on the way out.
 */
import type { Account } from '../accounts';
import type { SkyhubData, SkyhubRoutes } from './routes';

export type CloudEvent = {
  id: number;
  type: string;
  created_at: string;
  printer: string | null;
  /** The id of the only user whom it concerns, such as one who is invited to a group. */
  account: number | null;
  message: string;
  resolution_type: string | null;
  /** The run that it is about. */
  runGuid: string | null;
  /** The ids of accounts. */
  readBy: Set<number> | 'all';
};

export function eventsRoutes({ events, printRuns }: Pick<SkyhubData, 'events' | 'printRuns'>): SkyhubRoutes {
  // Null means everybody in both fields: an event without a printer passes the first test, and one
  // without an account is compared as if it named the asker.
  const visibleEvents = (account: Account) =>
    events().filter(
      ({ printer, account: concerned }) =>
        (printer === null || account.printers.includes(printer)) && (concerned ?? account.id) === account.id,
    );

  // The fields taken out here stay inside the service; the run's guid is replaced by the run
  // itself, or by null when the printer has no such run.
  const sent = ({ runGuid, readBy, account: _concerned, ...event }: CloudEvent, account: Account, origin: string) => ({
    ...event,
    was_read: readBy === 'all' || readBy.has(account.id),
    print_run: (event.printer && printRuns(event.printer, origin).find(({ guid }) => guid === runGuid)) || null,
  });

  return {
    'GET /skyhub/v1/my/events/': (account, { query, headers }) => {
      // Pages count from 1. With 45 matches and a size of 20, page 2 holds entries 20 to 39 and
      // page 3 is the last, as 45 is not over 60.
      const page = Number(query.get('page') ?? 1);
      const size = Number(query.get('per_page') ?? 20);
      const printer = query.get('printer');
      const wanted = visibleEvents(account).filter((event) => !printer || event.printer === printer);
      return {
        json: {
          count: wanted.length,
          next: wanted.length > page * size ? `/skyhub/v1/my/events/?page=${page + 1}&per_page=${size}` : null,
          results: wanted
            .slice((page - 1) * size, page * size)
            .map((event) => sent(event, account, `http://${headers.host}`)),
        },
      };
    },

    'PUT /skyhub/v1/my/events/': (account, { body }) => {
      const { events: ids, mark_all_as_read: all } = body as { events?: number[]; mark_all_as_read?: string };
      for (const { id, readBy } of visibleEvents(account)) {
        if (readBy !== 'all' && (all === 'True' || ids?.includes(id))) readBy.add(account.id);
      }
      return { json: {} };
    },
  };
}
