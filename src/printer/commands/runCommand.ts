import { createConcurrencyLimit, type ConcurrencyLimit } from '../../lib/concurrencyLimit';
import type { CommandOptions } from '../../realtime/commands/commands';
import type { NatsDataState, NatsDataStore } from '../../realtime/broadcasts/dataStore';
import type { PrinterNatsContextValue } from '../../realtime/commands/usePrinterNatsContext';
import { onSignOutBegin } from '../../session/session';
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
  /** For a command whose effect the printer's broadcasts show, so that a lost reply is no failure. */
  effect?: {
    isSeenIn: (data: NatsDataState, variable: Variable) => boolean;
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

/**
 * The user may leave the screen, or look at another printer, while the command is under way: it still does what he
 * pressed. Only his sign-out drops it; then this gives undefined.
 */
export async function runCommand<Variable, Reply>(
  { operation, event, properties, send, effect }: PrinterCommand<Variable, Reply>,
  { printer, store }: CommandTarget,
  variable: Variable,
): Promise<Reply | undefined> {
  if (!printer) return failWithoutPrinter(operation, properties);

  const { natsSerial } = printer;
  const life = startLife();
  const { signal } = life;
  const succeed = (reply: Reply) => {
    trackEvent(event, { ...properties, serial: natsSerial });
    return reply;
  };
  const hasWorked = effect && expectEffect(store, (data) => effect.isSeenIn(data, variable));
  try {
    return succeed(await lineFor(operation, natsSerial)(() => send(printer, variable, { signal }), { signal }));
  } catch (error) {
    natsLog.warn('RPC call failed', error);
    if (life.isSignedOut()) return undefined;
    if (await hasWorked?.(error, signal)) return succeed(effect!.reply());
    if (life.isSignedOut()) return undefined;
    const failure = signal.aborted ? tooLate(error) : error;
    reportCommandFailure(operation, failure, natsSerial, properties);
    throw failure;
  } finally {
    life.end();
  }
}

/** Gives a signal that aborts when the command has lived too long or the user signs out. */
function startLife() {
  const controller = new AbortController();
  let isSignedOut = false;
  const timer = setTimeout(() => controller.abort(), COMMAND_LIFETIME_MS);
  const stopListening = onSignOutBegin(() => {
    isSignedOut = true;
    controller.abort();
  });
  return {
    signal: controller.signal,
    isSignedOut: () => isSignedOut,
    end() {
      clearTimeout(timer);
      stopListening();
    },
  };
}

function tooLate(cause: unknown): Error {
  const error = new Error('The printer did not take the command in time', { cause });
  error.name = 'TimeoutError';
  return error;
}
