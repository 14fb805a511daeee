import { SERIALS } from './demoData';
import type { CloudEvent } from './skyhub/events';
import type { PrintRuns } from './skyhub/prints';

const HOUR_MS = 3_600_000;
/** What is older was read on another device. */
const READ_AFTER_MS = 10 * HOUR_MS;

const ENDINGS: Record<string, string | undefined> = {
  FINISHED: 'PRINT_FINISHED',
  ABORTED: 'PRINT_ABORTED',
  ERROR: 'PRINT_ERROR',
};

type NewEvent = Partial<CloudEvent> & { type: string };

/** What happened to a run between two looks at it. */
function changeOf(before: string | undefined, after: string | undefined): string | null {
  if (after === 'WAITING_FOR_RESOLUTION') return 'PRINT_RESOLUTION_REQUEST';
  if (before === 'WAITING_FOR_RESOLUTION' && after === 'PRINTING') return 'PRINT_RESOLUTION';
  if (after === 'PAUSED') return 'PRINT_PAUSED';
  if (after === 'PRINTING') return before === undefined ? 'PRINT_START' : 'PRINT_RESUMED';
  return ENDINGS[after ?? ''] ?? null;
}

/** The events that the cloud keeps for its users: of the printers' past prints, and of what the printers do from then on. */
export function createEventFeed(printRuns: PrintRuns, onNew: (event: CloudEvent) => void) {
  const events: CloudEvent[] = [];
  const states = new Map<string, string | undefined>();

  function add({ created_at = new Date().toISOString(), ...fields }: NewEvent): CloudEvent {
    const isOld = Date.now() - Date.parse(created_at) > READ_AFTER_MS;
    const event: CloudEvent = {
      id: events.length + 1,
      created_at,
      printer: null,
      account: null,
      message: '',
      resolution_type: null,
      runGuid: null,
      readBy: isOld ? 'all' : new Set(),
      ...fields,
    };
    events.unshift(event);
    return event;
  }

  const newestRun = (serial: string) => printRuns(serial, '')[0];
  const hourAgo = new Date(Date.now() - 0.8 * HOUR_MS).toISOString();
  const past: NewEvent[] = [
    { type: 'RESIN_LOW', printer: SERIALS.nook, created_at: hourAgo },
    ...Object.values(SERIALS).flatMap((printer) =>
      printRuns(printer, '').flatMap((run): NewEvent[] => {
        const about = { printer, runGuid: run.guid ?? null };
        const ending = run.print_finished_at && ENDINGS[run.status ?? ''];
        return [
          ...(run.print_started_at ? [{ ...about, type: 'PRINT_START', created_at: run.print_started_at }] : []),
          ...(ending ? [{ ...about, type: ending, created_at: run.print_finished_at! }] : []),
        ];
      }),
    ),
  ];
  past.sort((a, b) => a.created_at!.localeCompare(b.created_at!)).forEach(add);
  for (const serial of Object.values(SERIALS))
    states.set(newestRun(serial)?.guid ?? '', newestRun(serial)?.status ?? undefined);

  function look() {
    for (const printer of Object.values(SERIALS)) {
      const run = newestRun(printer);
      if (!run?.guid || states.get(run.guid) === run.status) continue;
      const type = changeOf(states.get(run.guid), run.status ?? undefined);
      states.set(run.guid, run.status ?? undefined);
      if (type) onNew(add({ type, printer, runGuid: run.guid, resolution_type: run.message || null }));
    }
  }

  return {
    look,
    /** Newest first. */
    all() {
      look();
      return events;
    },
    control: {
      /** So many events, the newest now and each a quarter of an hour after the one before; of the printer's last print. */
      addEvents({ serial, type, count = 1, ...fields }: NewEvent & { serial?: string; count?: number }) {
        const runGuid = serial && type !== 'RESIN_LOW' ? (newestRun(serial)?.guid ?? null) : null;
        for (let place = count - 1; place >= 0; place -= 1) {
          const createdAt = new Date(Date.now() - (place * HOUR_MS) / 4).toISOString();
          const event = add({ type, printer: serial ?? null, runGuid, created_at: createdAt, ...fields });
          if (place === 0) onNew(event);
        }
      },
    },
  };
}
