/*
 * Records timed operations in one in-memory list and tells subscribers when it changes. Beginning
 * an operation appends an entry and returns a function bound to that entry, which fills in the
 * result in place; the promise wrapper is built on the same pair. Readers look at the list itself,
 * so they see results arrive in entries they already hold.
 */
import { createListeners } from '../lib/listeners';

export type RequestKind =
  'rest' | 'storage' | 'broker_auth' | 'broker_connect' | 'subscribe' | 'broadcast' | 'asset' | 'media';

export interface RequestLogEntry {
  readonly kind: RequestKind;
  readonly key: string;
  /** The printer that the operation is for, when there is one. */
  readonly serial: string | null;
  readonly startedAt: number;
  /** `null` while the operation runs. */
  endedAt: number | null;
  ok: boolean;
  bytes: number | null;
}

type EndRequest = (result: { ok: boolean; bytes?: number | null }) => void;

/**
 * Trimming goes down to the lower number, so the whole list is not filtered again on every new
 * request once it is full.
 */
const MAX_ENTRIES = 1200;
const KEPT_ENTRIES = 1000;

let entries: RequestLogEntry[] = [];
const { subscribe, notify } = createListeners();

export const subscribeRequestLog = subscribe;

function dropOldestEnded(): void {
  let surplus = entries.length - KEPT_ENTRIES;
  entries = entries.filter((entry) => {
    // Entries in flight are passed over, so the list can stay above both limits while many
    // operations run.
    const drop = surplus > 0 && entry.endedAt !== null;
    surplus -= drop ? 1 : 0;
    return !drop;
  });
}

export function beginRequest(
  kind: RequestKind,
  key: string,
  serial: string | null = null,
  startedAt = Date.now(),
): EndRequest {
  const entry: RequestLogEntry = { kind, key, serial, startedAt, endedAt: null, ok: false, bytes: null };
  entries.push(entry);
  if (entries.length > MAX_ENTRIES) {
    dropOldestEnded();
  }
  notify();
  return ({ ok, bytes = null }) => {
    // The first result wins: a later call neither changes the entry nor notifies anybody.
    if (entry.endedAt === null) {
      Object.assign(entry, { endedAt: Date.now(), ok, bytes });
      notify();
    }
  };
}

export async function timeRequest<T>(
  kind: RequestKind,
  key: string,
  serial: string | null,
  operation: () => Promise<T>,
  countBytes?: (result: T) => number | null,
): Promise<T> {
  const end = beginRequest(kind, key, serial);
  try {
    const result = await operation();
    end({ ok: true, bytes: countBytes?.(result) });
    return result;
  } catch (error) {
    end({ ok: false });
    throw error;
  }
}

/** Oldest first. */
export function getRequestEntries(): readonly RequestLogEntry[] {
  return entries;
}

export function resetRequestLog(): void {
  // An operation begun before the reset can still end; it then updates its own entry, which is no
  // longer listed.
  entries = [];
  notify();
}

const COLLECTIONS = ['printers', 'prints', 'events', 'groups', 'invites', 'photoondemand'];

/** Names an endpoint the same for every printer, print or event that it is called for. */
export function restRequestKey(url: string): string {
  const path = url.replace(/^[a-z]+:\/\/[^/]*/i, '').split('?')[0] ?? '';
  return path
    .split('/')
    .map((segment, index, segments) => (isId(segment, segments[index - 1]) ? ':id' : segment))
    .join('/');
}

function isId(segment: string, previous: string | undefined): boolean {
  return (
    /^\d+$/.test(segment) ||
    /^[\da-f-]{16,}$/i.test(segment) ||
    (previous !== undefined && COLLECTIONS.includes(previous) && /[A-Z\d]/.test(segment))
  );
}
