import type { Query } from '@tanstack/react-query';

import { sleep } from '../../lib/sleep';
import { setHiddenPrinters } from '../../printer/choice/hiddenPrinters';
import { askAnew, isReplyLost, needNetwork, UnansweredError, verdictOn } from '../../session/askAnew';
import { queryClient } from '../../session/queryClient';
import { reportRestFailure } from '../../session/restFailure';
import { assertSameSession, getSessionGeneration, isSameSession } from '../../session/sessionGate';
import { GROUPS_KEY } from '../../skyhub/groups';
import { PRINTERS_KEY, type SkyhubPrinter } from '../../skyhub/printers';
import { redeemRegistrationCode } from '../../skyhub/registrationCodes';
import { getPairingErrorCode } from './pairingErrors';

/** A success that came at once would look like a flicker. */
const PAIRING_MIN_DURATION_MS = 1500;
/** The success waits this long for the printer's name and picture; later they follow. */
const LIST_WAIT_MS = 3000;
/** Without the list of before, nothing can be said about a code whose reply gets lost. */
const LIST_BEFORE_WAIT_MS = 4000;
/** A printer can be on the account before the list holds it. */
const RELOAD_PAUSES_MS = [2000, 4000, 8000, 16_000, 32_000];

interface PairedPrinter {
  serial: string;
  /** How long the service needed. */
  registrationMs: number;
}

interface Pairing {
  code: string;
  session: number;
  paired: Promise<PairedPrinter>;
}

let underWay: Pairing | null = null;

/**
 * Redeems a code. The user's redemptions follow each other, since a code works once: who asks for the same one meanwhile
 * gets the same answer. It goes on when the user leaves the pairing screens.
 */
export function pairPrinter(code: string): Promise<PairedPrinter> {
  const session = getSessionGeneration();
  const before = underWay?.session === session ? underWay : null;
  if (before?.code === code) return before.paired;
  const pairing = { code, session, paired: pair(code, session, before?.paired) };
  underWay = pairing;
  const end = () => {
    if (underWay === pairing) underWay = null;
  };
  pairing.paired.then(end, end);
  return pairing.paired;
}

async function pair(code: string, session: number, before?: Promise<PairedPrinter>): Promise<PairedPrinter> {
  await Promise.allSettled([before]);
  try {
    assertSameSession(session);
    const [paired] = await Promise.all([redeem(code, session), sleep(PAIRING_MIN_DURATION_MS)]);
    assertSameSession(session);
    await showPrinter(paired.serial);
    return paired;
  } catch (error) {
    const cause = getPairingErrorCode(error);
    if (cause === 'GENERIC' || cause === 'NO_ANSWER') reportRestFailure('pair-printer', error, 'inline');
    throw error;
  }
}

type Serials = Set<string>;

/** The printers that the user had before a code was sent. */
interface Before {
  serials: Serials;
  /** The service has just said so. Otherwise another phone can have added some of those that are missing. */
  isFresh: boolean;
}

/** The codes of a session of which nobody knows yet whether they have worked. */
let undecided = { session: -1, codes: new Map<string, Before>() };

function undecidedIn(session: number) {
  if (undecided.session !== session) undecided = { session, codes: new Map() };
  return undecided.codes;
}

async function redeem(code: string, session: number): Promise<PairedPrinter> {
  const codes = undecidedIn(session);
  const before = codes.get(code) ?? (await printersNow());
  needNetwork();
  const startedAt = Date.now();
  const paired = (serial: string): PairedPrinter => {
    codes.delete(code);
    for (const { serials } of codes.values()) serials.add(serial);
    return { serial, registrationMs: Date.now() - startedAt };
  };
  try {
    return paired(await redeemRegistrationCode(code));
  } catch (error) {
    assertSameSession(session);
    const cause = getPairingErrorCode(error);
    // The network's own layers can repeat a lost request, and then the service calls the code used.
    const isDoubtful = cause === 'CODE_EXPIRED' || (cause === 'GENERIC' && isReplyLost(error));
    if (isDoubtful) {
      codes.set(code, before);
      const added = await addedSince(before.serials, error);
      if (added && before.isFresh) return paired(added);
      if (added !== null) throw new UnansweredError(error);
    }
    if (isDoubtful || cause !== 'GENERIC') codes.delete(code);
    throw error;
  }
}

const serialsOf = (printers: readonly SkyhubPrinter[] = []): Serials => new Set(printers.map(({ serial }) => serial));

async function printersNow(): Promise<Before> {
  const remembered = queryClient.getQueryData<SkyhubPrinter[]>(PRINTERS_KEY);
  const said = await askAnew<SkyhubPrinter[]>(queryClient, PRINTERS_KEY, LIST_BEFORE_WAIT_MS);
  return { serials: serialsOf(said ?? remembered), isFresh: said !== undefined };
}

/** Null when none was. Of several, nobody knows which one came by the code. */
const addedSince = (had: Serials, failure: unknown) =>
  verdictOn(failure, queryClient, PRINTERS_KEY, (printers: SkyhubPrinter[]) => {
    const [serial = null, ...others] = [...serialsOf(printers)].filter((known) => !had.has(known));
    return others.length > 0 ? undefined : serial;
  });

const isListed = (serial: string) =>
  queryClient.getQueryData<SkyhubPrinter[]>(PRINTERS_KEY)?.some((printer) => printer.serial === serial) === true;

const isAboutPrinters = ({ queryKey: [path] }: Query) =>
  typeof path === 'string' && [PRINTERS_KEY[0], GROUPS_KEY[0]].some((begin) => path.startsWith(begin));

/** Also one that was hidden on this phone when it was the user's before. */
async function showPrinter(serial: string) {
  void setHiddenPrinters([serial], false);
  const listed = queryClient.invalidateQueries({ predicate: isAboutPrinters });
  await Promise.race([listed, sleep(LIST_WAIT_MS)]);
  void waitForPrinter(serial);
}

async function waitForPrinter(serial: string) {
  const session = getSessionGeneration();
  for (const pause of RELOAD_PAUSES_MS) {
    if (isListed(serial)) return;
    await sleep(pause);
    if (!isSameSession(session)) return;
    await queryClient.refetchQueries({ queryKey: PRINTERS_KEY, exact: true });
  }
}
