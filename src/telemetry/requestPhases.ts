/*
 * Relates entries of the request log to named phases, each described by one or more patterns. One
 * group of functions answers what a waiting screen needs to know: whether a matching request still
 * runs, and when the last one started or ended. The other condenses a time window into flat event
 * properties. Both go through the same matching, and nothing here keeps state or changes an entry.
 */
import type { RequestKind, RequestLogEntry } from './requestLog';

export interface RequestMatcher {
  kind: RequestKind | readonly RequestKind[];
  /** The beginning of the key, or the whole key when `exact`. */
  key?: string;
  exact?: boolean;
  /** Only operations of this printer; those without a printer never match. */
  serial?: string;
}

/** What feeds a screen, by phase. The order of the phases is the order of their properties in the event. */
export type PhaseTable = Readonly<Record<string, RequestMatcher | readonly RequestMatcher[]>>;

/**
 * The conditions are combined, and one that is left out does not restrict the match.
 */
export function matchesRequest(entry: RequestLogEntry, { kind, key, exact, serial }: RequestMatcher): boolean {
  if (typeof kind === 'string' ? entry.kind !== kind : !kind.includes(entry.kind)) {
    return false;
  }
  // As a prefix, a key also covers longer paths below it, so a collection that must not include
  // its sub-resources needs the exact comparison.
  if (key !== undefined && !(exact ? entry.key === key : entry.key.startsWith(key))) {
    return false;
  }
  return serial === undefined || entry.serial === serial;
}

export function hasPhaseRequestInFlight(entries: readonly RequestLogEntry[], phases: PhaseTable): boolean {
  const matchers = allMatchers(phases);
  return entries.some((entry) => entry.endedAt === null && matchesAny(entry, matchers));
}

export function lastPhaseRequestStart(entries: readonly RequestLogEntry[], phases: PhaseTable): number | null {
  const matchers = allMatchers(phases);
  let last: number | null = null;
  for (const entry of entries) {
    // The whole list is scanned because its order is that of the calls: a caller may pass an
    // earlier start time when it begins a request.
    if ((last === null || entry.startedAt > last) && matchesAny(entry, matchers)) {
      last = entry.startedAt;
    }
  }
  return last;
}

/** The latest end at or after `earliest`. */
export function lastPhaseRequestEnd(
  entries: readonly RequestLogEntry[],
  phases: PhaseTable,
  earliest: number,
): number | null {
  const matchers = allMatchers(phases);
  let last: number | null = null;
  for (const entry of entries) {
    const { endedAt } = entry;
    if (endedAt !== null && endedAt >= earliest && (last === null || endedAt > last) && matchesAny(entry, matchers)) {
      last = endedAt;
    }
  }
  return last;
}

/** Six event properties for each phase: what its requests did between `from` and `to`. */
export function summarisePhases(
  entries: readonly RequestLogEntry[],
  phases: PhaseTable,
  from: number,
  to: number,
): Record<string, number | boolean | null> {
  const summary: Record<string, number | boolean | null> = {};
  for (const [phase, matchers] of Object.entries(phases)) {
    const { spanMs, requests, failed, slowestMs, bytes, busy } = summarise(entries, toList(matchers), from, to);
    summary[`${phase}_ms`] = spanMs;
    summary[`${phase}_requests`] = requests;
    summary[`${phase}_failed`] = failed;
    summary[`${phase}_slowest_ms`] = slowestMs;
    summary[`${phase}_bytes`] = bytes;
    // Stays true when the matching requests all ended before the window or began after it; one
    // still running at its end makes it false.
    summary[`${phase}_cached`] = requests === 0 && !busy;
  }
  return summary;
}

/**
 * The nullable numbers stay null when there was nothing to measure, which keeps them apart from a
 * measured zero.
 */
interface PhaseSummary {
  spanMs: number | null;
  requests: number;
  failed: number;
  slowestMs: number | null;
  bytes: number | null;
  /** A request had begun by the end of the window and had not ended by then. */
  busy: boolean;
}

function summarise(
  entries: readonly RequestLogEntry[],
  matchers: readonly RequestMatcher[],
  from: number,
  to: number,
): PhaseSummary {
  const summary: PhaseSummary = { spanMs: null, requests: 0, failed: 0, slowestMs: null, bytes: null, busy: false };
  // The infinities let the first counted request set both bounds; the span is computed only after
  // that, so they never reach the result.
  let earliestStart = Infinity;
  let latestEnd = -Infinity;

  for (const entry of entries) {
    if (!matchesAny(entry, matchers)) {
      continue;
    }
    const { startedAt, endedAt, ok, bytes } = entry;
    if (startedAt <= to && (endedAt === null || endedAt > to)) {
      summary.busy = true;
    }
    // Only requests that ended inside the window, both edges included, are counted; one that
    // outlasts it shows up solely as busy.
    if (endedAt === null || endedAt < from || endedAt > to) {
      continue;
    }
    // Time before the window is cut off: a request from 0 to 1500 in a window from 1000 counts as
    // 500 ms.
    const start = Math.max(startedAt, from);
    earliestStart = Math.min(earliestStart, start);
    latestEnd = Math.max(latestEnd, endedAt);
    // The span reaches from the first start to the last end, so it includes pauses between
    // requests and counts overlapping ones once.
    summary.spanMs = latestEnd - earliestStart;
    summary.requests += 1;
    summary.failed += ok ? 0 : 1;
    summary.slowestMs = Math.max(summary.slowestMs ?? 0, endedAt - start);
    if (bytes !== null) {
      // The sum starts with the first known size; entries without one are left out of it.
      summary.bytes = (summary.bytes ?? 0) + bytes;
    }
  }
  return summary;
}

function allMatchers(phases: PhaseTable): readonly RequestMatcher[] {
  return Object.values(phases).flatMap(toList);
}

function toList(matchers: RequestMatcher | readonly RequestMatcher[]): readonly RequestMatcher[] {
  // An array has no property of this name, so the check tells a single pattern from a list.
  return 'kind' in matchers ? [matchers] : matchers;
}

function matchesAny(entry: RequestLogEntry, matchers: readonly RequestMatcher[]): boolean {
  // Stopping at the first match is what keeps an entry from being counted twice within a phase.
  return matchers.some((matcher) => matchesRequest(entry, matcher));
}
