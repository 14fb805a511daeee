import type { Query } from '@tanstack/react-query';

import { HttpError } from '../../lib/http';
import { sleep } from '../../lib/sleep';
import { setHiddenPrinters } from '../../printer/choice/hiddenPrinters';
import { queryClient } from '../../session/queryClient';
import { reportRestFailure } from '../../session/restFailure';
import { getSessionGeneration, SessionChangedError } from '../../session/sessionGate';
import { GROUPS_KEY } from '../../skyhub/groups';
import { PRINTERS_KEY, type SkyhubPrinter } from '../../skyhub/printers';
import { redeemRegistrationCode } from '../../skyhub/registrationCodes';
import { getPairingErrorCode } from './pairingErrors';

/** A success that came at once would look like a flicker. */
const PAIRING_MIN_DURATION_MS = 1500;
/** The success waits this long for the printer's name and picture; later they follow. */
const LIST_WAIT_MS = 3000;
/** After a lost reply the list decides, if it comes. */
const VERDICT_WAIT_MS = 10_000;
/** A printer can be on the account before the list holds it. */
const RELOAD_PAUSES_MS = [2000, 4000, 8000, 16_000, 32_000];

interface PairedPrinter {
  serial: string;
  /** How long the service needed. */
  registrationMs: number;
}

interface Pairing {
  code: string;
  generation: number;
  paired: Promise<PairedPrinter>;
}

let underWay: Pairing | null = null;

/**
 * Redeems a code. The user's redemptions follow each other, since a code works once: who asks for the same one meanwhile
 * gets the same answer. It goes on when the user leaves the pairing screens.
 */
export function pairPrinter(code: string): Promise<PairedPrinter> {
  const generation = getSessionGeneration();
  const before = underWay?.generation === generation ? underWay : null;
  if (before?.code === code) return before.paired;
  const pairing = { code, generation, paired: pair(code, generation, before?.paired) };
  underWay = pairing;
  const end = () => {
    if (underWay === pairing) underWay = null;
  };
  pairing.paired.then(end, end);
  return pairing.paired;
}

async function pair(code: string, generation: number, before?: Promise<PairedPrinter>): Promise<PairedPrinter> {
  await Promise.allSettled([before]);
  const assertSameUser = () => {
    if (generation !== getSessionGeneration()) throw new SessionChangedError();
  };
  try {
    assertSameUser();
    const [paired] = await Promise.all([redeem(code), sleep(PAIRING_MIN_DURATION_MS)]);
    assertSameUser();
    await showPrinter(paired.serial);
    return paired;
  } catch (error) {
    if (getPairingErrorCode(error) === 'GENERIC') reportRestFailure('pair-printer', error, 'inline');
    throw error;
  }
}

async function redeem(code: string): Promise<PairedPrinter> {
  const startedAt = Date.now();
  const before = knownSerials();
  try {
    return { serial: await redeemRegistrationCode(code), registrationMs: Date.now() - startedAt };
  } catch (error) {
    const serial = mayHaveWorked(error) && before ? await newSerial(before) : undefined;
    if (!serial) throw error;
    return { serial, registrationMs: Date.now() - startedAt };
  }
}

const knownSerials = () => queryClient.getQueryData<SkyhubPrinter[]>(PRINTERS_KEY)?.map((printer) => printer.serial);

/**
 * The reply was lost, or nobody can read it: the code may be used up all the same. The network's own layers can repeat a
 * lost request, and then the service calls the code used.
 */
function mayHaveWorked(error: unknown): boolean {
  if (error instanceof SessionChangedError) return false;
  if (!(error instanceof HttpError)) return true;
  const { status = 0, cancelled } = error;
  return getPairingErrorCode(error) === 'CODE_EXPIRED' || status >= 500 || (status === 0 && !cancelled);
}

/** What the list of printers says decides. */
async function newSerial(before: readonly string[]): Promise<string | undefined> {
  await Promise.race([reloadList(), sleep(VERDICT_WAIT_MS)]);
  return knownSerials()?.find((serial) => !before.includes(serial));
}

const reloadList = () => queryClient.refetchQueries({ queryKey: PRINTERS_KEY, exact: true });

const isAboutPrinters = ({ queryKey: [path] }: Query) =>
  typeof path === 'string' && [PRINTERS_KEY[0], GROUPS_KEY[0]].some((begin) => path.startsWith(begin));

/** Also one that was hidden on this phone when it was the user's before. */
async function showPrinter(serial: string) {
  void setHiddenPrinters([serial], false);
  const isListed = queryClient.invalidateQueries({ predicate: isAboutPrinters });
  await Promise.race([isListed, sleep(LIST_WAIT_MS)]);
  void waitForPrinter(serial);
}

async function waitForPrinter(serial: string) {
  const generation = getSessionGeneration();
  for (const pause of RELOAD_PAUSES_MS) {
    if (knownSerials()?.includes(serial)) return;
    await sleep(pause);
    if (generation !== getSessionGeneration()) return;
    await reloadList();
  }
}
