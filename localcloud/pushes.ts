import type { Account, Accounts } from './accounts';
import type { ApiReply, Routes } from './httpServer';
import type { CloudEvent } from './skyhub/events';
import type { PrintRuns } from './skyhub/prints';

export type NotificationSetting = {
  id: number;
  user: number;
  printer: string;
  type: string;
  push_notification_level: number;
};

type Send = Parameters<NonNullable<ApiReply['events']>>[0];

const TEXTS: Record<string, string> = {
  PRINT_START: 'has started printing',
  PRINT_FINISHED: 'has successfully completed',
  PRINT_ABORTED: 'has been aborted',
  PRINT_ERROR: 'has stopped with an error',
  PRINT_PAUSED: 'has been paused',
  PRINT_RESUMED: 'has been resumed',
  PRINT_NOTIFICATION: 'has something to tell',
  PRINT_RESOLUTION_REQUEST: 'needs your attention',
  PRINT_RESOLUTION: 'goes on',
  PRINT_PREPRINT_CHECK_FINISHED: 'is about to start',
  RESIN_LOW: 'Resin is running low',
  GROUP_INVITATION: 'You are invited to join a group',
  AUTO_ADD_USER_TO_GROUP: 'You have joined a group',
};

/** What the user can only switch off together. */
const INTERRUPTIONS = ['PRINT_PAUSED', 'PRINT_RESUMED', 'PRINT_RESOLUTION_REQUEST', 'PRINT_RESOLUTION'];

export type Pushes = ReturnType<typeof createPushes>;

/** Who wants to hear of what, and the push service: it reaches the pages of the app that are open in a browser. */
export function createPushes({ accounts, printRuns }: { accounts: Accounts; printRuns: PrintRuns }) {
  const settings: NotificationSetting[] = [];
  /** Ids of accounts. */
  const onlyOwnPrints = new Set<number>();
  /** A token belongs to the account that registered it last. */
  const owners = new Map<string, { account: Account['id']; locale: string }>();
  const pages = new Set<{ token: string; send: Send }>();

  function wants(account: Account, event: CloudEvent, printedBy: string | null | undefined): boolean {
    const { type, printer } = event;
    if (event.account !== null) return event.account === account.id;
    if (printer === null || !account.printers.includes(printer)) return false;
    if (onlyOwnPrints.has(account.id) && printedBy && printedBy !== account.username) return false;
    const rows = settings.filter((row) => row.user === account.id && row.printer === printer);
    const own = rows.filter((row) => row.type === (INTERRUPTIONS.includes(type) ? 'PRINT_INTERRUPTION' : type));
    // what has no switch of its own comes unless the whole printer is off
    const asked = own.length > 0 ? own : rows;
    return asked.length === 0 || asked.some((row) => row.push_notification_level > 0);
  }

  return {
    settings,
    onlyOwnPrints,
    owners,

    control: {
      /** Who gets pushes, and in which language: one entry for each phone. */
      pushes: () =>
        [...owners.values()].map(({ account, locale }) => {
          const { username } = accounts.all().find(({ id }) => id === account)!;
          return `${username} ${locale}`;
        }),
      /** Of what a user wants to hear, such as "CIEL-Heron PRINT_ERROR". */
      wantedPushes: ({ username }: Pick<Account, 'username'>) =>
        settings.flatMap(({ user, printer, type, push_notification_level: level }) =>
          user === accounts.find(username)!.id && level > 0 ? [`${printer} ${type}`] : [],
        ),
    },

    push(event: CloudEvent) {
      const { id, type, printer, runGuid, message } = event;
      const run = printRuns(printer ?? '', '').find(({ guid }) => guid === runGuid);
      const text = { title: run?.name ?? printer ?? '', body: TEXTS[type] ?? (message || type) };
      const data = { type, ...(runGuid && { printId: runGuid }), ...(printer && { serial: printer }) };
      for (const { token, send } of pages) {
        const account = accounts.all().find((candidate) => candidate.id === owners.get(token)?.account);
        if (account && wants(account, event, run?.user?.username)) send({ key: String(id), ...text, data });
      }
    },

    routes: {
      // what a phone asks the push service
      'POST /--/api/v2/push/getExpoPushToken': ({ body }) => ({
        json: { data: { expoPushToken: (body as { deviceToken: string }).deviceToken } },
      }),
      'GET /pushes/:token': ({ params }) => ({
        events(send) {
          const page = { token: params.token!, send };
          pages.add(page);
          return () => pages.delete(page);
        },
      }),
    } satisfies Routes,
  };
}
