import { BUG_REPORT_FORM_URL } from '../config';
import { appVersion, nativeBuildNumber } from '../platform/appVersion';

/**
 * The survey form for faults of the app, with what the app knows of itself filled in. Null in a build without such a form.
 * Who the user is he writes himself: addresses end up in the logs of others.
 */
export function appBugReportUrl(): string | null {
  if (!BUG_REPORT_FORM_URL) return null;
  const build = nativeBuildNumber();
  // the survey's names for kind of report and version
  const answers = { QID2: '2', QID3: build ? `${appVersion()} (${build})` : appVersion() };
  return `${BUG_REPORT_FORM_URL}?Q_PopulateResponse=${encodeURIComponent(JSON.stringify(answers))}`;
}
