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

type Switches = Readonly<Record<string, boolean>>;

const isAnyOn = (switches: Switches) => Object.values(switches).includes(true);

function setAll<All extends Switches>(switches: All, isOn: (name: string) => boolean): All {
  return Object.fromEntries(Object.keys(switches).map((name) => [name, isOn(name)])) as All;
}

/** The user's presses on their way to the service. */
export interface Edit {
  /** The switches after the last of them. */
  readonly ticks: NotificationDraft;
  /** The printers and events whose switches they have changed. */
  readonly pressed: ReadonlySet<string>;
}

interface Ticks {
  edit?: Edit;
  /** How he has left them on this phone. */
  left?: NotificationDraft | null;
}

/**
 * The switches as the user sees them. The service knows only pairs of a printer and an event. While it has any on, they
 * count, except for what he has just pressed: another phone may have changed the rest. While it has none on, it cannot
 * tell which half he has left ticked, and the phone does.
 */
export function shownDraft(rows: readonly NotificationRow[], { edit, left }: Ticks): NotificationDraft {
  const kept = buildDraft(rows);
  if (isAnyOn(kept.printers)) {
    if (!edit) return kept;
    const { pressed, ticks } = edit;
    const withPresses = <All extends Switches>(switches: All, latest: Switches) =>
      setAll(switches, (name) => (pressed.has(name) ? latest : switches)[name]!);
    return {
      printers: withPresses(kept.printers, ticks.printers),
      events: withPresses(kept.events, ticks.events),
    };
  }
  const ticks = edit?.ticks ?? left;
  if (!ticks) return kept;
  const shown = { printers: setAll(kept.printers, (serial) => ticks.printers[serial] ?? false), events: ticks.events };
  // another phone has switched them off since, or his last press never arrived
  const isUntrue = !edit && expandDraft(shown, rows).length > 0;
  return isUntrue ? { ...shown, printers: kept.printers } : shown;
}

/** The next press after those that are on their way. */
export function addPress(edit: Edit | undefined, before: NotificationDraft, changed: NotificationDraft): Edit {
  const ticks = withFirstTick(before, changed);
  const changedIn = (now: Switches, then: Switches) => Object.keys(now).filter((name) => now[name] !== then[name]);
  const pressed = [...changedIn(ticks.printers, before.printers), ...changedIn(ticks.events, before.events)];
  return { ticks, pressed: new Set([...(edit?.pressed ?? []), ...pressed]) };
}

/** The first tick of all brings the whole other list with it: alone, it would be no pair. */
function withFirstTick(before: NotificationDraft, next: NotificationDraft): NotificationDraft {
  if (isAnyOn(before.printers) || isAnyOn(before.events)) return next;
  const all = () => true;
  return isAnyOn(next.printers)
    ? { ...next, events: setAll(next.events, all) }
    : { ...next, printers: setAll(next.printers, all) };
}
