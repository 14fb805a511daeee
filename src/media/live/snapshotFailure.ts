/*
 * Sorts what went wrong with a photo into a cause, a level and tags. The error's class decides: a
 * failed download first, then the printer's own error, and restFailureDetails judges the rest.
 */
import { restFailureDetails } from '../../session/restFailure';
import { PhotoOnDemandError } from '../../skyhub/photosOnDemand';
import type { FailureReport } from '../../telemetry/failureReport';
import { SnapshotDownloadError } from '../snapshotFiles';

type Report = Omit<FailureReport, 'surface'>;

/** What crash reporting is told of a photo on demand that failed; null when that is no news. */
export function snapshotFailureReport(error: unknown): Report | null {
  const report = { area: 'live-snapshot', op: 'capture', error };
  if (error instanceof SnapshotDownloadError) {
    const { status } = error;
    // Without a status there was no HTTP reply to tell of, so this is a warning.
    if (status === null) return { ...report, cause: 'download-network', level: 'warning' };
    return { ...report, cause: 'download-http', tags: { 'http.status_code': status }, context: { status } };
  }
  if (error instanceof PhotoOnDemandError) {
    const { error: code } = error;
    if (code === 'TIMEOUT') return { ...report, cause: 'printer-timeout', level: 'warning' };
    // A null code leaves the tag out, while the context still shows the null.
    return {
      ...report,
      cause: 'printer',
      tags: { 'snapshot.error': code ?? undefined },
      context: { printer_error: code },
    };
  }
  const details = restFailureDetails(error);
  if (!details) return null;
  // Only an unknown cause takes the error itself along; the return below leaves it out.
  if (details.cause === 'unknown') return { ...report, cause: 'failed' };
  return { area: report.area, op: report.op, ...details, context: { ...details.context } };
}
