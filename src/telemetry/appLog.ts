import { DEBUG_CONSOLE_LEVEL } from '../config';
import { createListeners } from '../lib/listeners';
import { logText } from './logText';
import { createRecentEntries } from './recentEntries';
import { scrubText } from './scrub';

export type DebugLogLevel = 'log' | 'warn' | 'error';

export interface DebugLogEntry {
  readonly id: number;
  /** Milliseconds since the epoch. */
  readonly ts: number;
  readonly level: DebugLogLevel;
  readonly tag: string;
  readonly message: string;
}

interface TaggedLogger {
  log(message: string, ...values: unknown[]): void;
  warn(message: string, ...values: unknown[]): void;
  error(message: string, ...values: unknown[]): void;
}

export const DEBUG_LOG_LIMIT = 1000;

const CONSOLE_TAG = 'CONSOLE';
const LEVELS: readonly string[] = ['log', 'warn', 'error'] satisfies DebugLogLevel[];

const entries = createRecentEntries<DebugLogEntry>(DEBUG_LOG_LIMIT);
const listeners = createListeners();
let sink: ((entry: DebugLogEntry) => void) | null = null;
let nextId = 1;
/** The console as it was before its lines were captured: an echo through it does not come back as a second entry. */
let systemConsole: Record<DebugLogLevel, (text: string) => void> | null = null;

export const natsLog = createTaggedLogger('NATS');
export const webrtcLog = createTaggedLogger('WEBRTC');
export const httpLog = createTaggedLogger('HTTP');
export const mediaLog = createTaggedLogger('MEDIA');
export const pushLog = createTaggedLogger('PUSH');
export const analyticsLog = createTaggedLogger('ANALYTICS');

export function pushDebugLog(level: DebugLogLevel, tag: string, message: string): void {
  append(level, tag, logText(message));
  echo(level, tag, message);
}

/** Called once, before anything logs. From then on every line of the console is an entry too. */
export function installConsoleCapture(): void {
  if (systemConsole !== null) {
    return;
  }
  systemConsole = {
    log: console.log.bind(console),
    warn: console.warn.bind(console),
    error: console.error.bind(console),
  };
  capture('debug', 'log');
  capture('info', 'log');
  capture('log', 'log');
  capture('warn', 'warn');
  capture('error', 'error');
}

/** The one function that is handed every new entry. */
export function setDebugLogSink(newSink: (entry: DebugLogEntry) => void): void {
  sink = newSink;
}

/** Oldest first; the same list until the next change. */
export function getDebugLogs(): readonly DebugLogEntry[] {
  return entries.snapshot();
}

export function subscribeDebugLog(listener: () => void): () => void {
  return listeners.subscribe(listener);
}

export function clearDebugLogs(): void {
  entries.clear();
  listeners.notify();
}

/** The text leaves the app in an export, so signed addresses and tokens are cut from it. */
export function formatDebugLogs(): string {
  return getDebugLogs()
    .map(({ ts, level, tag, message }) => {
      return `${new Date(ts).toISOString()} ${level.toUpperCase()} [${tag}] ${scrubText(message)}`;
    })
    .join('\n');
}

function createTaggedLogger(tag: string): TaggedLogger {
  const write =
    (level: DebugLogLevel) =>
    (message: string, ...values: unknown[]) => {
      const text = logText(message, values);
      append(level, tag, text);
      echo(level, tag, text);
    };
  return { log: write('log'), warn: write('warn'), error: write('error') };
}

function append(level: DebugLogLevel, tag: string, message: string): void {
  const entry: DebugLogEntry = { id: nextId++, ts: Date.now(), level, tag, message };
  entries.add(entry);
  listeners.notify();
  try {
    sink?.(entry);
  } catch {
    // Callers log from their own error handlers and must get on.
  }
}

function echo(level: DebugLogLevel, tag: string, text: string): void {
  if (LEVELS.indexOf(level) >= LEVELS.indexOf(DEBUG_CONSOLE_LEVEL)) {
    systemConsole?.[level](`[${tag}] ${text}`);
  }
}

function capture(method: 'debug' | 'info' | 'log' | 'warn' | 'error', level: DebugLogLevel): void {
  const original = console[method].bind(console);
  console[method] = (...values: unknown[]) => {
    original(...values);
    append(level, CONSOLE_TAG, logText(values[0] ?? '', values.slice(1)));
  };
}
