/*
 * Turns the recorded stats into what a reader sees: calls gathered into groups, and times,
 * durations and event properties as short texts. The functions keep no state and leave their input
 * unchanged; `relativeTime` alone also depends on the clock.
 */
import type { HttpCallRecord } from './stats';

/** Calls with the same method, status and address. */
interface HttpCallGroup {
  method: string;
  url: string;
  status: number;
  count: number;
  avgDurationMs: number;
  lastTs: number;
  /** Of the latest call. */
  ok: boolean;
}

export interface PropertyPair {
  key: string;
  value: string;
}

/** Latest group first. */
export function groupHttpStats(calls: readonly HttpCallRecord[]): HttpCallGroup[] {
  const groups = new Map<string, { latest: HttpCallRecord; count: number; totalMs: number }>();
  for (const call of calls) {
    // Method and status contain no spaces, so the address can come last and hold any character
    // without two groups sharing a key.
    const key = `${call.method} ${call.status} ${call.url}`;
    const group = groups.get(key);
    if (!group) {
      groups.set(key, { latest: call, count: 1, totalMs: call.durationMs });
      continue;
    }
    group.count += 1;
    group.totalMs += call.durationMs;
    // On equal times the call met first stays the latest. In a list given newest first, that is
    // the newer one.
    if (call.ts > group.latest.ts) {
      group.latest = call;
    }
  }
  return [...groups.values()]
    .map(({ latest: { method, url, status, ts, ok }, count, totalMs }) => {
      // Rounded once, from the sum: 100, 101 and 101 give 302 / 3, shown as 101.
      return { method, url, status, count, avgDurationMs: Math.round(totalMs / count), lastTs: ts, ok };
    })
    .sort((a, b) => b.lastTs - a.lastTs);
}

export function relativeTime(ts: number): string {
  // Rounds down at each step, so a unit appears only once it is full. Hours are the largest unit:
  // 90,000 seconds read "25h ago".
  const seconds = Math.floor((Date.now() - ts) / 1000);
  if (seconds < 60) {
    return `${seconds}s ago`;
  }
  return seconds < 3600 ? `${Math.floor(seconds / 60)}m ago` : `${Math.floor(seconds / 3600)}h ago`;
}

export function formatDuration(ms: number): string {
  // Seconds are the largest unit here, so 90,000 ms becomes "90.0s".
  return ms >= 1000 ? `${(ms / 1000).toFixed(1)}s` : `${ms}ms`;
}

/** One pair per plain value, its key being the path to it, such as `items[0].name`. */
export function formatAnalyticsProperties(value: unknown, path = ''): PropertyPair[] {
  if (Array.isArray(value)) {
    const items: readonly unknown[] = value;
    // Lists within the list count as objects too, so `[[1, 2], 3]` becomes `[0]` with "1, 2" and
    // `[1]` with "3".
    return items.some((item) => typeof item === 'object' && item !== null)
      ? items.flatMap((item, index) => formatAnalyticsProperties(item, `${path}[${index}]`))
      : [{ key: path, value: items.length === 0 ? '[]' : items.map(String).join(', ') }];
  }
  if (typeof value === 'object' && value !== null) {
    const fields = Object.entries(value);
    // An empty object gets a row of its own, since `flatMap` over no fields would make it vanish.
    // At the top the path is empty, and the name then stands without a leading dot.
    return fields.length === 0
      ? [{ key: path, value: '{}' }]
      : fields.flatMap(([name, field]) => formatAnalyticsProperties(field, path ? `${path}.${name}` : name));
  }
  // An empty text is written as two quotes, so that the row does not look as if its value were
  // missing.
  return [{ key: path, value: value === '' ? '""' : String(value) }];
}
