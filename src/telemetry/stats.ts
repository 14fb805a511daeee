/*
 * Keeps counters in memory for HTTP calls, broadcasts and analytics events, and hands them out as
 * sorted lists. A recording updates its store, drops the list built from it and then notifies the
 * listeners; the next read builds the list again. Until then readers get the same array, so they
 * can tell a change by its reference. All state is at module level and lasts until `clearStats`.
 */
import { compareNames } from '../lib/compareNames';
import { analyticsLog } from './appLog';
import { createListeners } from '../lib/listeners';
import { createRecentEntries } from './recentEntries';

export interface HttpCallRecord {
  readonly id: number;
  readonly method: string;
  readonly url: string;
  /** 0 when no reply came. */
  readonly status: number;
  readonly durationMs: number;
  readonly ts: number;
  readonly ok: boolean;
}

export interface BroadcastStat {
  readonly subject: string;
  readonly count: number;
  readonly lastTs: number;
  /** Smoothed; 0 while only one message has come. */
  readonly avgIntervalMs: number;
  readonly lastDurationMs: number;
}

export interface AnalyticsEventStat {
  readonly name: string;
  readonly count: number;
  readonly lastTs: number;
  /**
   * Absent when the latest event came without properties, even if an earlier one had some.
   */
  readonly lastProperties?: Readonly<Record<string, unknown>>;
}

const HTTP_CALL_RING_SIZE = 100;

/**
 * Shared by all three stores: a subscriber is also called for changes in lists that it does not
 * read.
 */
const listeners = createListeners();
const calls = createRecentEntries<HttpCallRecord>(HTTP_CALL_RING_SIZE);
const broadcasts = new Map<string, BroadcastStat>();
const analyticsEvents = new Map<string, AnalyticsEventStat>();
/**
 * Not set back by `clearStats`, so a call recorded after a clear never takes the id of one shown
 * before.
 */
let nextCallId = 1;

/** What readers get. Recording only drops a list; it is built again when somebody reads it. */
let callList: readonly HttpCallRecord[] | null = null;
let broadcastList: readonly BroadcastStat[] | null = null;
let analyticsList: readonly AnalyticsEventStat[] | null = null;

export function recordHttpCall(call: Omit<HttpCallRecord, 'id' | 'ts'>): void {
  // Picks the fields one by one, so that anything else on the passed object is not kept in the
  // ring.
  const { method, url, status, durationMs, ok } = call;
  calls.add({ id: nextCallId++, method, url, status, durationMs, ts: Date.now(), ok });
  // Must come before `notify`: a listener that reads at once would otherwise get the old list.
  callList = null;
  listeners.notify();
}

/** Counts one handled broadcast of a kind, whatever printer it came from. */
export function recordNatsMessage(subject: string, durationMs: number): void {
  // Read once, so that the interval ends exactly at the time stored as `lastTs`.
  const now = Date.now();
  const previous = broadcasts.get(subject);
  broadcasts.set(subject, {
    subject,
    count: (previous?.count ?? 0) + 1,
    lastTs: now,
    avgIntervalMs: previous ? smoothedInterval(previous, now) : 0,
    lastDurationMs: durationMs,
  });
  broadcastList = null;
  listeners.notify();
}

export function recordAnalyticsEvent(name: string, properties?: Readonly<Record<string, unknown>>): void {
  const count = (analyticsEvents.get(name)?.count ?? 0) + 1;
  // Replaces the whole entry and carries over just the count. Without properties the spread adds
  // no field.
  analyticsEvents.set(name, { name, count, lastTs: Date.now(), ...(properties && { lastProperties: properties }) });
  analyticsList = null;
  listeners.notify();
  analyticsLog.log(name, properties ?? '');
}

/** Newest first. */
export function getHttpStats(): readonly HttpCallRecord[] {
  // `reverse` works in place, so it runs on a copy and the array from `snapshot` keeps its order.
  callList ??= [...calls.snapshot()].reverse();
  return callList;
}

/** By kind. */
export function getNatsStats(): readonly BroadcastStat[] {
  broadcastList ??= [...broadcasts.values()].sort((a, b) => compareNames(a.subject, b.subject));
  return broadcastList;
}

/** Latest tracked first. */
export function getAnalyticsStats(): readonly AnalyticsEventStat[] {
  // Events with equal times stay in the order in which their names were first tracked, because
  // setting a known key leaves its place in the map.
  analyticsList ??= [...analyticsEvents.values()].sort((a, b) => b.lastTs - a.lastTs);
  return analyticsList;
}

export function subscribeStats(listener: () => void): () => void {
  return listeners.subscribe(listener);
}

export function clearStats(): void {
  calls.clear();
  broadcasts.clear();
  analyticsEvents.clear();
  callList = null;
  broadcastList = null;
  analyticsList = null;
  listeners.notify();
}

function smoothedInterval({ count, lastTs, avgIntervalMs }: BroadcastStat, now: number): number {
  const interval = now - lastTs;
  // `count` is the one before the current message. At 1 the stored average is still the
  // placeholder 0, and mixing it in would turn a first interval of 500 into 150. After 500, an
  // interval of 1500 gives 350 + 450 = 800.
  return count === 1 ? interval : Math.round(0.7 * avgIntervalMs + 0.3 * interval);
}
