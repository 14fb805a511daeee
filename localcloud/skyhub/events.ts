import type { Account } from '../accounts';
import type { SkyhubData, SkyhubRoutes } from './routes';

export type CloudEvent = {
  id: number;
  type: string;
  was_read: boolean;
  created_at: string;
  printer: string | null;
  message: string;
  resolution_type: string | null;
  print_run: Record<string, unknown> | null;
};

export function eventsRoutes({ events }: Pick<SkyhubData, 'events'>): SkyhubRoutes {
  const visibleEvents = (account: Account) =>
    events.filter(({ printer }) => printer === null || account.printers.includes(printer));

  return {
    'GET /skyhub/v1/my/events/': (account, { query }) => {
      const page = Number(query.get('page') ?? 1);
      const size = Number(query.get('per_page') ?? 20);
      const printer = query.get('printer');
      const wanted = visibleEvents(account).filter((event) => !printer || event.printer === printer);
      return {
        json: {
          count: wanted.length,
          next: wanted.length > page * size ? `/skyhub/v1/my/events/?page=${page + 1}&per_page=${size}` : null,
          results: wanted.slice((page - 1) * size, page * size),
        },
      };
    },

    'PUT /skyhub/v1/my/events/': (account, { body }) => {
      const { events: ids, mark_all_as_read: all } = body as { events?: number[]; mark_all_as_read?: string };
      for (const event of visibleEvents(account)) if (all === 'True' || ids?.includes(event.id)) event.was_read = true;
      return { json: {} };
    },
  };
}
