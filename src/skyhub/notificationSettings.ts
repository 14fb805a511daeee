import { type QueryClient, type QueryFunctionContext, useQuery } from '@tanstack/react-query';

import { createConcurrencyLimit } from '../lib/concurrencyLimit';
import { id, mainList, needed, number, record, text, type ValueOf, wholeRecord } from '../lib/shapes';
import { readRest } from '../session/readRest';
import { sendRest } from '../session/restClient';
import { assertSameSession, getSessionGeneration } from '../session/sessionGate';

/** Whether the user gets pushes of one type about one printer. The service wants all that it sent back. */
const setting = wholeRecord({
  id,
  /** Serial. */
  printer: text,
  type: needed(text),
  /** 0 is off. */
  push_notification_level: number,
});

export const readNotificationSettings = mainList(setting);

export type SkyhubNotificationSetting = ValueOf<typeof setting>;

export const NOTIFICATION_SETTINGS_KEY = ['/skyhub/v1/my/notifications/'] as const;

const takeTurn = createConcurrencyLimit(1);

/** An answer that is under way while something is saved would bring back what was before. */
function inTurn<T>(work: () => Promise<T>): Promise<T> {
  const session = getSessionGeneration();
  return takeTurn(() => {
    assertSameSession(session);
    return work();
  });
}

export const notificationSettingsQuery = {
  queryKey: NOTIFICATION_SETTINGS_KEY,
  // without its signal: it goes on when the screen has gone, since it may have to switch something off
  queryFn: ({ client }: QueryFunctionContext) => inTurn(() => loadSettings(client)),
  retry: 1,
  staleTime: 30_000,
};

export function useNotificationSettings() {
  return useQuery(notificationSettingsQuery);
}

async function loadSettings(client: QueryClient): Promise<SkyhubNotificationSetting[]> {
  const rows = await readRest({ url: NOTIFICATION_SETTINGS_KEY[0] }, readNotificationSettings);
  const known = client.getQueryData<SkyhubNotificationSetting[]>(NOTIFICATION_SETTINGS_KEY);
  const unwanted = unwantedSettings(known ?? rows, rows).map((row) => ({ ...row, push_notification_level: 0 }));
  if (unwanted.length > 0) await send(unwanted);
  const settled = withLevelsOf(unwanted, rows);
  // whoever has the next turn goes by them
  client.setQueryData(NOTIFICATION_SETTINGS_KEY, settled);
  return settled;
}

const isOn = ({ push_notification_level: level }: SkyhubNotificationSetting) => (level ?? 0) > 0;

/**
 * The service makes new settings switched on. Those are unwanted whose event was off for every printer that the phone knew,
 * or whose printer for every event, unless the user heard of nothing at all.
 */
export function unwantedSettings(
  known: readonly SkyhubNotificationSetting[],
  rows: readonly SkyhubNotificationSetting[],
): SkyhubNotificationSetting[] {
  const newest = new Map(rows.map((row) => [identityOf(row), row]));
  // those of a printer that has gone still tell what he wanted
  const old = known.map((row) => newest.get(identityOf(row)) ?? row);
  const knownIds = new Set(known.map(identityOf));
  const heard = old.filter(isOn);
  if (heard.length === 0) return [];
  const isSilent = (part: 'printer' | 'type') => {
    const [all, on] = [old, heard].map((some) => new Set(some.map((row) => row[part])));
    return (row: SkyhubNotificationSetting) => all!.has(row[part]) && !on!.has(row[part]);
  };
  const [isEventOff, isPrinterOff] = [isSilent('type'), isSilent('printer')];
  return rows.filter((row) => !knownIds.has(identityOf(row)) && isOn(row) && (isEventOff(row) || isPrinterOff(row)));
}

const readCompleted = record({ created_count: number });

const COMPLETED = 'completed notification settings';

/** Has the service add the settings that the user's printers lack, and loads them: once in a run, and with each other list. */
export const settingsCompletion = (serials: string) => ({
  queryKey: [COMPLETED, serials],
  async queryFn({ client }: QueryFunctionContext) {
    const hadRows = client.getQueryData(NOTIFICATION_SETTINGS_KEY) !== undefined;
    // which settings are new is known only from those that were there before
    await client.ensureQueryData(notificationSettingsQuery);
    const url = `${NOTIFICATION_SETTINGS_KEY[0]}check-and-fix/`;
    const { created_count: created } = await readRest({ method: 'POST', url }, readCompleted);
    if (hadRows || created) {
      // a load that is under way knows nothing of them
      await client.cancelQueries({ queryKey: NOTIFICATION_SETTINGS_KEY });
      await client.fetchQuery({ ...notificationSettingsQuery, staleTime: 0 });
    }
    // an earlier list that comes back is another one than now
    client.removeQueries({
      queryKey: [COMPLETED],
      type: 'inactive',
      predicate: ({ queryKey }) => queryKey[1] !== serials,
    });
    return true;
  },
  retry: 1,
  staleTime: Infinity,
});

/** Sends the settings that `changesIn` finds in the newest ones, with their new levels. */
export function changeNotificationSettings(
  client: QueryClient,
  changesIn: (rows: readonly SkyhubNotificationSetting[]) => SkyhubNotificationSetting[],
): Promise<void> {
  return inTurn(async () => {
    const changed = changesIn(client.getQueryData(NOTIFICATION_SETTINGS_KEY) ?? []);
    if (changed.length === 0) return;
    await send(changed);
    client.setQueryData<SkyhubNotificationSetting[]>(
      NOTIFICATION_SETTINGS_KEY,
      (known) => known && withLevelsOf(changed, known),
    );
  });
}

const send = (rows: readonly SkyhubNotificationSetting[]) =>
  sendRest({ method: 'POST', url: NOTIFICATION_SETTINGS_KEY[0], data: { data: rows } });

/** An older row has no id of its own. */
const identityOf = ({ id: own, printer, type }: SkyhubNotificationSetting) => own ?? `${printer}:${type}`;

function withLevelsOf(changed: readonly SkyhubNotificationSetting[], rows: readonly SkyhubNotificationSetting[]) {
  const levels = new Map(changed.map((row) => [identityOf(row), row.push_notification_level]));
  return rows.map((row) =>
    levels.has(identityOf(row)) ? { ...row, push_notification_level: levels.get(identityOf(row)) } : row,
  );
}
