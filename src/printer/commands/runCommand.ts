import { createConcurrencyLimit, type ConcurrencyLimit } from '../../lib/concurrencyLimit';
import type { CommandOptions } from '../../realtime/commands';
import type { NatsDataStore, NatsStatus } from '../../realtime/dataStore';
import type { PrinterNatsContextValue } from '../../realtime/usePrinterNatsContext';
import { trackEvent, type EventProperties } from '../../telemetry/analytics';
import type { AnalyticsEventName } from '../../telemetry/analyticsEvents';
import { natsLog } from '../../telemetry/appLog';
import { failWithoutPrinter, reportCommandFailure } from './commandFailure';
import { expectEffect } from './expectEffect';

/**
 * After this long a command is given up, wherever it stands. A phone can stop the app in the middle of an attempt and
 * let it go on hours later, when the same command would mean something else.
 */
export const COMMAND_LIFETIME_MS = 30_000;

export interface PrinterCommand<Variable, Reply> {
  /** The command's word in reports and events. */
  operation: string;
  event: AnalyticsEventName;
  properties?: EventProperties;
  send: (printer: PrinterNatsContextValue, variable: Variable, options: CommandOptions) => Promise<Reply>;
  /** For a command whose effect the printer's status shows, so that a lost reply is no failure. */
  effect?: {
    isSeenIn: (status: NatsStatus, variable: Variable) => boolean;
    reply: () => Reply;
  };
}

/** The printer that a command is for, and what it has said of itself. */
export interface CommandTarget {
  printer: PrinterNatsContextValue | null;
  store: NatsDataStore;
}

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

/** Gives undefined when the command was dropped because the screen that sent it went away. */
export async function runCommand<Variable, Reply>(
  { operation, event, properties, send, effect }: PrinterCommand<Variable, Reply>,
  { printer, store }: CommandTarget,
  variable: Variable,
  screen: AbortSignal,
): Promise<Reply | undefined> {
  if (!printer) return failWithoutPrinter(operation, properties);
  if (screen.aborted) return undefined;

  const { natsSerial } = printer;
  const life = startLife(screen);
  const { signal } = life;
  const succeed = (reply: Reply) => {
    trackEvent(event, { ...properties, serial: natsSerial });
    return reply;
  };
  const hasWorked = effect && expectEffect(store, (status) => effect.isSeenIn(status, variable));
  try {
    return succeed(await lineFor(operation, natsSerial)(() => send(printer, variable, { signal }), { signal }));
  } catch (error) {
    natsLog.warn('RPC call failed', error);
    if (await hasWorked?.(error, signal)) return succeed(effect!.reply());
    if (screen.aborted) return undefined;
    const failure = signal.aborted ? tooLate(error) : error;
    reportCommandFailure(operation, failure, natsSerial, properties);
    throw failure;
  } finally {
    life.end();
  }
}

/** Gives a signal that aborts with the screen or when the command has lived too long. */
function startLife(screen: AbortSignal) {
  const controller = new AbortController();
  const end = () => {
    clearTimeout(timer);
    screen.removeEventListener('abort', abort);
  };
  const abort = () => {
    end();
    controller.abort();
  };
  const timer = setTimeout(abort, COMMAND_LIFETIME_MS);
  screen.addEventListener('abort', abort);
  return { signal: controller.signal, end };
}

function tooLate(cause: unknown): Error {
  const error = new Error('The printer did not take the command in time', { cause });
  error.name = 'TimeoutError';
  return error;
}
