import { createConcurrencyLimit, type ConcurrencyLimit } from '../../lib/concurrencyLimit';
import { hasPassed } from '../../lib/hasPassed';
import { carryOut, type CarryOutOptions, type Done } from '../../realtime/commands/carryOut';
import { watchForEffect } from '../../realtime/commands/effectWatch';
import type { PrinterLink } from '../../realtime/commands/usePrinterLink';
import { onSignOutBegin } from '../../session/session';
import { trackEvent, type EventProperties } from '../../telemetry/analytics';
import { natsLog } from '../../telemetry/appLog';
import { failWithoutPrinter, reportCommandFailure } from './commandFailure';
import { COMMANDS, type CommandEntry, type CommandName, type CommandVariable } from './commandTable';
import { beginPrintTransition, clearPrintTransition } from './printTransitions';

/**
 * Nothing is sent this long after the press. A phone can stop the app in the middle of an attempt and let it go on hours
 * later, when the same command would mean something else.
 */
export const COMMAND_LIFETIME_MS = 30_000;

export type CommandedLink = Pick<PrinterLink, 'askPrinter' | 'natsSerial' | 'dataStore' | 'isAway' | 'keepListening'>;

export interface RunOptions extends Pick<CarryOutOptions, 'limits'> {
  /** What the events say besides. */
  properties?: EventProperties;
  /** The printer took the command, and has not shown it in all the time that it may need. */
  onNeverDone?: () => void;
}

/** Sends a command and finds out what became of it. Reports nothing and keeps nobody waiting for his turn. */
export function sendCommand<Name extends CommandName>(
  name: Name,
  link: CommandedLink,
  variable: CommandVariable<Name>,
  options: CarryOutOptions,
): Promise<Done> {
  const entry = entryOf(name);
  const command = {
    ...entry,
    request: entry.request(variable, link.dataStore.getState()),
    hasEffect: bindEffect(entry, variable),
  };
  return carryOut(link, command, options);
}

/**
 * Does what the user pressed. He may leave the screen, or look at another printer, meanwhile. Gives undefined when he
 * signed out, or commanded otherwise since: then nobody has to hear of it.
 */
export async function runCommand<Name extends CommandName>(
  name: Name,
  link: CommandedLink | null,
  variable: CommandVariable<Name>,
  { properties, onNeverDone, limits }: RunOptions = {},
): Promise<Done | undefined> {
  const entry = entryOf(name);
  const { operation = name } = entry;
  if (!link) return failWithoutPrinter(operation, properties);

  const { natsSerial } = link;
  const pressedAt = Date.now();
  const beforeSend = () => {
    if (hasPassed(COMMAND_LIFETIME_MS, pressedAt)) throw tooLate();
  };
  const turn = takeTurn(entry.about && `${natsSerial} ${entry.about(variable)}`);
  const { signal } = turn;
  const endTransition = showTransition(entry, link, variable, onNeverDone);
  try {
    const send = () => sendCommand(name, link, variable, { signal, beforeSend, limits });
    const done = await lineFor(operation, natsSerial)(send, { signal });
    if (done === 'alreadySo') endTransition();
    trackEvent(entry.event, { ...properties, serial: natsSerial });
    return done;
  } catch (error) {
    endTransition();
    natsLog.warn('RPC call failed', error);
    if (signal.aborted) return undefined;
    reportCommandFailure(operation, error, natsSerial, properties);
    throw error;
  } finally {
    turn.end();
  }
}

/** The variable and the name belong together by the types of the callers. */
const entryOf = <Name extends CommandName>(name: Name) =>
  COMMANDS[name] as unknown as CommandEntry<CommandVariable<Name>>;

const bindEffect =
  <Variable>({ hasEffect }: CommandEntry<Variable>, variable: Variable) =>
  (...[told, before]: Parameters<Parameters<typeof watchForEffect>[1]>) =>
    hasEffect(told, variable, before);

/**
 * One line for each command of each printer. The query cache could line them up too, but keeps a waiting one back while
 * the app is in the background and sends it when the user returns.
 */
const lines = new Map<string, ConcurrencyLimit>();

function lineFor(operation: string, natsSerial: string): ConcurrencyLimit {
  const id = `nats-rpc:${operation}:${natsSerial}`;
  const line = lines.get(id) ?? createConcurrencyLimit(1);
  lines.set(id, line);
  return line;
}

/** The latest command about each thing that commands decide. */
const turns = new Map<string, AbortController>();

/** Gives a signal that aborts when the user signs out, or gives a later command about the same thing. */
function takeTurn(about: string | undefined) {
  const turn = new AbortController();
  if (about !== undefined) {
    turns.get(about)?.abort();
    turns.set(about, turn);
  }
  const stopListening = onSignOutBegin(() => turn.abort());
  return {
    signal: turn.signal,
    end() {
      stopListening();
      if (about !== undefined && turns.get(about) === turn) turns.delete(about);
    },
  };
}

/**
 * Lets all screens show what is about to happen, until the printer shows it, also to a user who has gone on to another one.
 * Gives the function that takes it back.
 */
function showTransition<Variable>(
  entry: CommandEntry<Variable>,
  { natsSerial, dataStore, keepListening }: CommandedLink,
  variable: Variable,
  onNeverDone?: () => void,
): () => void {
  const transition = entry.transition?.(variable, dataStore.getState());
  if (!transition) return () => {};
  const end = () => clearPrintTransition(natsSerial, id);
  const stopListening = keepListening();
  const effect = watchForEffect(dataStore, bindEffect(entry, variable), end);
  const id = beginPrintTransition(natsSerial, transition.kind, transition.job, (isExpired) => {
    effect.stop();
    // Of a printer that cannot be heard now, nobody knows what it does.
    if (isExpired && dataStore.getState().isCaughtUp) onNeverDone?.();
    stopListening();
  });
  return end;
}

function tooLate(): Error {
  const error = new Error('The command waited too long to be sent');
  error.name = 'TimeoutError';
  return error;
}
