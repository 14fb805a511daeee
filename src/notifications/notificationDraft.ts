/** The pushes that the user can switch off, in the order in which they are offered. */
export const PUSH_EVENT_TYPES = [
  'PRINT_START',
  'PRINT_FINISHED',
  'PRINT_ERROR',
  'PRINT_ABORTED',
  'PRINT_INTERRUPTION',
  'PRINT_NOTIFICATION',
] as const;

type PushEventType = (typeof PUSH_EVENT_TYPES)[number];

/** The service keeps one setting for each printer and type of event. */
interface NotificationRow {
  readonly printer?: string | null;
  readonly type?: string | null;
  readonly push_notification_level?: number | null;
}

/** What the user sees and changes: a switch for each printer and one for each type of event. */
export interface NotificationDraft {
  readonly printers: Readonly<Record<string, boolean>>;
  readonly events: Readonly<Record<PushEventType, boolean>>;
}

const levelOf = ({ push_notification_level: level }: NotificationRow) => level ?? 0;

function rowOn(row: NotificationRow): boolean {
  return levelOf(row) >= 1;
}

function isPushEventType(type: unknown): type is PushEventType {
  return (PUSH_EVENT_TYPES as readonly unknown[]).includes(type);
}

/** A switch is on when any of its rows is. */
export function buildDraft(rows: readonly NotificationRow[]): NotificationDraft {
  const printers = new Map<string, boolean>();
  const events = new Map<PushEventType, boolean>(PUSH_EVENT_TYPES.map((type) => [type, false]));
  for (const row of rows) {
    if (!row.printer || !isPushEventType(row.type)) continue;
    printers.set(row.printer, printers.get(row.printer) || rowOn(row));
    events.set(row.type, events.get(row.type) || rowOn(row));
  }
  return {
    printers: Object.fromEntries(printers),
    events: Object.fromEntries(events) as Record<PushEventType, boolean>,
  };
}

/** The rows that have to change for the draft to hold, with their new levels and all else as the service sent it. */
export function expandDraft<Row extends NotificationRow>(
  { printers, events }: NotificationDraft,
  rows: readonly Row[],
): Row[] {
  return rows.flatMap((row) => {
    if (!row.printer || !isPushEventType(row.type) || !Object.hasOwn(printers, row.printer)) return [];
    const level = printers[row.printer] && events[row.type] ? 1 : 0;
    return level === levelOf(row) ? [] : [{ ...row, push_notification_level: level }];
  });
}

export function setPrinters(draft: NotificationDraft, serials: readonly string[], isOn: boolean): NotificationDraft {
  const known = serials.filter((serial) => Object.hasOwn(draft.printers, serial));
  return { ...draft, printers: { ...draft.printers, ...Object.fromEntries(known.map((serial) => [serial, isOn])) } };
}

const isAnyOn = (switches: Readonly<Record<string, boolean>>) => Object.values(switches).includes(true);

function setAll<Switches extends Readonly<Record<string, boolean>>>(
  switches: Switches,
  isOn: (name: string) => boolean,
): Switches {
  return Object.fromEntries(Object.keys(switches).map((name) => [name, isOn(name)])) as Switches;
}

interface Ticks {
  /** What he wants, while it is on its way. */
  edited?: NotificationDraft;
  /** How he has left them on this phone. */
  left?: NotificationDraft | null;
}

/**
 * The switches as the user sees them. The service knows only pairs of a printer and an event. While it has none on, it
 * cannot tell which half he has left ticked, and the phone does. A printer that came after his press is as the service
 * has it.
 */
export function shownDraft(rows: readonly NotificationRow[], { edited, left }: Ticks): NotificationDraft {
  const kept = buildDraft(rows);
  const ticks = edited ?? (isAnyOn(kept.printers) ? null : left);
  if (!ticks) return kept;
  const shown = {
    printers: setAll(kept.printers, (serial) => ticks.printers[serial] ?? kept.printers[serial]!),
    events: ticks.events,
  };
  // another phone has switched them off since, or his last press never arrived
  const isUntrue = !edited && expandDraft(shown, rows).length > 0;
  return isUntrue ? { ...shown, printers: kept.printers } : shown;
}

/** The first tick of all brings the whole other list with it: alone, it would be no pair. */
export function withFirstTick(before: NotificationDraft, next: NotificationDraft): NotificationDraft {
  if (isAnyOn(before.printers) || isAnyOn(before.events)) return next;
  const all = () => true;
  return isAnyOn(next.printers)
    ? { ...next, events: setAll(next.events, all) }
    : { ...next, printers: setAll(next.printers, all) };
}
