import type { Print } from '../../protocol/velmarin/devlane/shared/v1/print_pb';
import type { NatsStatus } from '../../realtime/broadcasts/dataStore';
import { isFinished } from './normalizeNats';
import { hasEnded, natsDate, natsPrintState } from './normalizeNatsPrints';

/** The print that a printer works on, or has ended last. */
export interface LatestPrint {
  readonly guid: string;
  /** When it began or ended: another one that ended before then is an earlier one. */
  readonly since: Date | null;
  /** The history when it was first heard of. Others that stand there are earlier, whatever the printer's clock said. */
  readonly history: readonly Print[] | null;
  /** Null until the history tells of its end. */
  readonly ended: Print | null;
}

/** By serial, the latest prints that printer pages have shown. Of one that was deleted since, no printer tells again. */
export const seenPrints = new Map<string, LatestPrint>();

/**
 * What the printer says now, added to what is known. The newest print of the history is not always the latest: that one
 * can still be missing there, or have been deleted, and the phone may have missed others.
 */
export function followLatestPrint(
  known: LatestPrint | null,
  status: NatsStatus | null,
  history: readonly Print[] | null,
): LatestPrint | null {
  const named = natsPrintState(status);
  if (named?.guid) {
    const { guid } = named;
    const before = known?.guid === guid ? known : null;
    const print = { guid, since: natsDate(named.activePrint?.printStartDate), history: before?.history ?? history };
    if (!isFinished(status)) return { ...print, ended: null };
    const record = history?.find((entry) => entry.guid === guid);
    return { ...print, ended: hasEnded(record) ? record : (before?.ended ?? null) };
  }
  const newest = history?.[0];
  if (!newest) return known;
  const endedAt = natsDate(newest.printFinishedDate);
  const isEarlier =
    known && !isIn(history, known.guid) && (isIn(known.history, newest.guid) || Number(endedAt) <= Number(known.since));
  return isEarlier ? known : { guid: newest.guid, since: endedAt, history, ended: hasEnded(newest) ? newest : null };
}

function isIn(history: readonly Print[] | null, printGuid: string): boolean {
  return history?.some(({ guid }) => guid === printGuid) ?? false;
}

/** The print that the printer works on. Some printers go on naming one that is over. */
export function printAtWork(status: NatsStatus | null, latest: LatestPrint | null) {
  const named = natsPrintState(status);
  return named?.guid && latest?.ended?.guid === named.guid ? null : named;
}
