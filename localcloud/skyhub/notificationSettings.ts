/*
 * Keeps push levels in a shared array, with one row for each account, printer and event type. The
 * check-and-fix route adds the rows that are missing, and the other two list rows and change their
 * level. Rows of a printer that the account no longer has stay stored but are not listed.
 */
import type { NotificationSetting } from '../pushes';
import type { SkyhubData, SkyhubRoutes } from './routes';

const PUSH_EVENT_TYPES = [
  'PRINT_START',
  'PRINT_FINISHED',
  'PRINT_ERROR',
  'PRINT_ABORTED',
  'PRINT_INTERRUPTION',
  'PRINT_NOTIFICATION',
];

export function notificationSettingsRoutes({ pushes: { settings } }: Pick<SkyhubData, 'pushes'>): SkyhubRoutes {
  return {
    'GET /skyhub/v1/my/notifications/': (account) => ({
      json: settings.filter((row) => row.user === account.id && account.printers.includes(row.printer)),
    }),

    'POST /skyhub/v1/my/notifications/': (account, { body }) => {
      const { data: rows } = body as { data: NotificationSetting[] };
      for (const row of rows) {
        // The row must have the id and belong to the account; others are passed over without an
        // error. Only the level is taken from the body.
        const own = settings.find(({ id, user: owner }) => id === row.id && owner === account.id);
        if (own) own.push_notification_level = row.push_notification_level;
      }
      return { json: {} };
    },

    'POST /skyhub/v1/my/notifications/check-and-fix/': (account) => {
      // The length before and after gives the count: an account with two printers and no rows gets
      // 2 × 6 = 12, and 0 when it calls again.
      const before = settings.length;
      for (const printer of account.printers) {
        for (const type of PUSH_EVENT_TYPES) {
          const isThere = settings.some(
            (row) => row.user === account.id && row.printer === printer && row.type === type,
          );
          if (!isThere)
            settings.push({ id: settings.length + 1, user: account.id, printer, type, push_notification_level: 1 });
        }
      }
      return { json: { created_count: settings.length - before } };
    },
  };
}
