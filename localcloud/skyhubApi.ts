/*
 * Builds a whole table of routes in one function, from user and printers to events and push
 * tokens. Each handler is wrapped in signedIn, which finds the account behind the bearer token or
 * answers 401. Notification settings, profile flags and push tokens are created inside
 * skyhubRoutes and last as long as the table, whereas accounts, groups and events come from the
 * caller and are changed in place. Handlers for the same account thus work together through this
 * state, not by calling each other.
 */
import type { SkyhubPrinter } from '../src/skyhub/skyhubPrinter';
import type { Account, Accounts } from './accounts';
import type { ApiReply, ApiRequest, Routes } from './httpServer';

/**
 * This is sent to the app just as it is stored, so a field added here also shows up in the reply.
 */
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

export type CloudGroup = {
  id: string;
  name: string;
  printers: string[];
  memberships: { user_id: number; is_admin: boolean }[];
};

/**
 * User, printer and type together name a row, and check-and-fix keeps that trio unique. Updates
 * refer to the row by its id.
 */
type NotificationSetting = { id: number; user: number; printer: string; type: string; push_notification_level: number };

export type SkyhubData = {
  accounts: Accounts;
  /** The record of a printer as it is now, or null when the cloud does not know the serial. */
  printerRecord: (serial: string, origin: string) => SkyhubPrinter | null;
  brokerCredentials: (username: string) => Promise<string>;
  groups: CloudGroup[];
  /** Newest first. */
  events: CloudEvent[];
  /** Called after somebody's printers have changed. */
  ownershipChanged: () => void;
};

/**
 * Each entry stands for one row per printer, so a type added here reaches an account at its next
 * check-and-fix.
 */
const PUSH_EVENT_TYPES = [
  'PRINT_START',
  'PRINT_FINISHED',
  'PRINT_ERROR',
  'PRINT_ABORTED',
  'PRINT_INTERRUPTION',
  'PRINT_NOTIFICATION',
];

/**
 * The fields are picked by name, which keeps the rest of the account out of the reply.
 */
const user = ({ id, username, email, firstName, lastName }: Account) => ({
  id,
  username,
  email,
  first_name: firstName,
  last_name: lastName,
});

export function skyhubRoutes(data: SkyhubData): Routes {
  const { accounts, groups, events } = data;
  // Rows are only appended, never removed. The ids depend on this, since each is made from the
  // array's length.
  const settings: NotificationSetting[] = [];
  const onlyOwnPrints = new Set<number>();
  // The token is the key, so posting the same one again replaces its row instead of adding a
  // second.
  const pushTokens = new Map<string, Record<string, unknown>>();

  // Turns a handler that needs an account into one that takes just the request, so that no handler
  // has to deal with a missing sign-in.
  const signedIn =
    (answer: (account: Account, request: ApiRequest) => ApiReply | Promise<ApiReply>) =>
    (request: ApiRequest): ApiReply | Promise<ApiReply> => {
      // Without a matching header the token is undefined, and the lookup is still made with it.
      const account = accounts.holderOfAccess(/^Bearer (.+)$/.exec(request.headers.authorization ?? '')?.[1]);
      return account ? answer(account, request) : { status: 401, json: { code: 'token_not_valid' } };
    };
  // An event without a printer is shown to everybody who is signed in; the others go by the
  // account's present printers, so losing a printer also hides its events.
  const visibleEvents = (account: Account) =>
    events.filter(({ printer }) => printer === null || account.printers.includes(printer));
  const profile = (account: Account) => ({
    user: user(account),
    only_user_notifications: onlyOwnPrints.has(account.id),
  });

  return {
    'GET /skyhub/v1/my/user/': signedIn((account) => ({ json: user(account) })),

    'GET /skyhub/v1/my/printers/': signedIn((account, { headers }) => ({
      json: account.printers
        .map((serial) => data.printerRecord(serial, `http://${headers.host}`))
        .filter((record) => record !== null),
    })),

    'GET /skyhub/v1/my/broker-sentinel-creds/': signedIn(async (account) => ({
      text: await data.brokerCredentials(account.username),
    })),

    'GET /skyhub/v1/my/groups/': signedIn((account) => ({
      json: groups.filter(({ memberships }) => memberships.some(({ user_id }) => user_id === account.id)),
    })),

    'DELETE /skyhub/v1/my/groups/:group/printers/:serial/': signedIn((account, { params }) => {
      const group = groups.find(({ id }) => id === params.group);
      // An unknown group and a printer outside the group end in the same 404. Administrator rights
      // are looked at only afterwards, so a plain member gets 403 for a printer that is there.
      if (!group?.printers.includes(params.serial!)) return { status: 404, json: { detail: 'Not found.' } };
      if (!group.memberships.some(({ user_id, is_admin }) => user_id === account.id && is_admin))
        return { status: 403, json: { detail: 'Only an administrator may remove a printer.' } };
      group.printers = group.printers.filter((serial) => serial !== params.serial);
      // Memberships hold ids only, so each account has to be looked up; an id without an account
      // is passed over.
      for (const { user_id } of group.memberships) {
        const member = accounts.all().find(({ id }) => id === user_id);
        if (member) member.printers = member.printers.filter((serial) => serial !== params.serial);
      }
      // Comes after the group and its members have been changed, so that whoever is told sees the
      // final lists.
      data.ownershipChanged();
      return { status: 204 };
    }),

    'GET /skyhub/v1/my/invites/': signedIn(() => ({ json: { results: [] } })),

    'GET /skyhub/v1/my/userprofile/': signedIn((account) => ({ json: profile(account) })),
    'PATCH /skyhub/v1/my/userprofile/': signedIn((account, { body }) => {
      const { only_user_notifications: only } = body as { only_user_notifications?: boolean };
      // Two strict tests rather than one either-or: a body without the field changes nothing and
      // simply gets the present profile back.
      if (only === true) onlyOwnPrints.add(account.id);
      if (only === false) onlyOwnPrints.delete(account.id);
      return { json: profile(account) };
    }),

    'GET /skyhub/v1/my/notifications/': signedIn((account) => ({
      json: settings.filter((row) => row.user === account.id && account.printers.includes(row.printer)),
    })),
    'POST /skyhub/v1/my/notifications/': signedIn((account, { body }) => {
      const { data: rows } = body as { data: NotificationSetting[] };
      for (const row of rows) {
        // Matching the owner as well as the id keeps an account from changing the rows of others;
        // a row that does not match is skipped without an error.
        const own = settings.find(({ id, user: owner }) => id === row.id && owner === account.id);
        if (own) own.push_notification_level = row.push_notification_level;
      }
      return { json: {} };
    }),
    'POST /skyhub/v1/my/notifications/check-and-fix/': signedIn((account) => {
      const before = settings.length;
      // Goes by the printers that the account has now. One printer with four of the six types
      // present gets two new rows, and a second call adds none.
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
    }),

    'GET /skyhub/v1/my/events/': signedIn((account, { query }) => {
      // Pages count from 1. For page 2 with 20 a page and 45 matches, the slice runs from 20 up to
      // 40, and next names page 3 because 45 is over 40.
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
    }),
    'PUT /skyhub/v1/my/events/': signedIn((account, { body }) => {
      const { events: ids, mark_all_as_read: all } = body as { events?: number[]; mark_all_as_read?: string };
      // Only the exact text "True" marks everything. Ids are looked for among the visible events,
      // so one that the account cannot see is ignored.
      for (const event of visibleEvents(account)) if (all === 'True' || ids?.includes(event.id)) event.was_read = true;
      return { json: {} };
    }),

    'POST /skyhub/v1/my/push-tokens/': signedIn((_, { body }) => {
      const row = body as { token: string };
      pushTokens.set(row.token, row);
      return { status: 201, json: row };
    }),
    'POST /skyhub/v1/my/push-tokens/delete/': signedIn((_, { body }) => {
      pushTokens.delete((body as { token: string }).token);
      return { status: 204 };
    }),
  };
}
