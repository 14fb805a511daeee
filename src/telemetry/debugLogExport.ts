/*
 * Builds a plain-text diagnostic report, writes it to the cache directory and opens the share
 * dialog. `exportDebugLogs` collects the environment, counters and log, and `formatDebugLogExport`
 * turns them into scrubbed text. Files stay in the cache after sharing until
 * `deleteDebugLogExports` finds them by name.
 */
import { File, Paths } from '../platform/files';
import { shareFile } from '../platform/shareFile';
import { formatDebugLogs } from './appLog';
import { formatEnvDiagnostics } from './envDiagnostics';
import { scrubText } from './scrub';
import {
  type AnalyticsEventStat,
  type BroadcastStat,
  getAnalyticsStats,
  getHttpStats,
  getNatsStats,
  type HttpCallRecord,
} from './stats';
import { formatAnalyticsProperties, formatDuration, groupHttpStats, relativeTime } from './statsFormat';

const PLAIN_TEXT = { mimeType: 'text/plain', UTI: 'public.plain-text' };
/**
 * Has to match the names `exportDebugLogs` builds, or old reports would survive the sign-out.
 */
const EXPORT_NAME = /^debug-[\dTZ-]+\.txt$/;

/**
 * The leading empty string becomes the blank line between sections; without lines, the heading
 * goes as well.
 */
function section(title: string, lines: readonly string[]): string[] {
  return lines.length > 0 ? ['', `--- ${title} ---`, ...lines] : [];
}

/** The whole report. It leaves the phone, so nothing in it tells a secret or a mail address. */
export function formatDebugLogExport(
  environment: string,
  broadcasts: readonly BroadcastStat[],
  calls: readonly HttpCallRecord[],
  log: string,
  events: readonly AnalyticsEventStat[] = [],
): string {
  const counted = [
    ...section(
      'NATS Stats',
      broadcasts.map(
        ({ subject, count, avgIntervalMs, lastTs }) =>
          `${subject}: count=${count} avgInterval=${avgIntervalMs}ms last=${relativeTime(lastTs)}`,
      ),
    ),
    ...section(
      'HTTP Stats',
      groupHttpStats(calls).map(({ count, method, status, avgDurationMs, url }) =>
        [`×${count}`, method, status, formatDuration(avgDurationMs), url].join('  '),
      ),
    ),
    ...section(
      'Analytics',
      events.flatMap(({ name, count, lastTs, lastProperties }) => [
        `${name}: count=${count} last=${relativeTime(lastTs)}`,
        ...(lastProperties ? formatAnalyticsProperties(lastProperties) : []).map(
          ({ key, value }) => `    ${key}: ${value}`,
        ),
      ]),
    ),
    ...section('Logs', [log || '(no log entries)']),
  ];
  // Each line is scrubbed on its own after formatting, so values from any section are covered. The
  // environment is joined as it is, since `getEnvDiagnostics` has already scrubbed its addresses
  // and reduced secrets to set or unset.
  return [environment, ...counted.map(scrubText)].join('\n');
}

/** Writes the report into a file and offers it to other apps. */
export async function exportDebugLogs(): Promise<void> {
  const report = formatDebugLogExport(
    formatEnvDiagnostics(),
    getNatsStats(),
    getHttpStats(),
    formatDebugLogs(),
    getAnalyticsStats(),
  );
  // Colons and dots are replaced to suit file names: a time of 10:20:30.123Z becomes
  // 10-20-30-123Z.
  const name = `debug-${new Date().toISOString().replace(/[:.]/g, '-')}.txt`;
  const file = new File(Paths.cache, name);
  file.write(report);
  // The file is already written at this point and remains in the cache even when this throws.
  if (!(await shareFile(file.uri, PLAIN_TEXT))) throw new Error('Nothing can be shared here');
}

/** For the sign-out: the reports tell what the user did. */
export function deleteDebugLogExports(): void {
  for (const entry of Paths.cache.list()) {
    // The cache holds other things too, so directories and files with other names are passed over.
    if (entry instanceof File && EXPORT_NAME.test(entry.name)) entry.delete();
  }
}
