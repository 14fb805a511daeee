import { BUG_REPORT_FORM_URL } from '../config';
import { appVersion, nativeBuildNumber } from '../platform/appVersion';

/** The survey form for faults of the app, with what the app knows filled in. Null in a build without such a form. */
export function appBugReportUrl(email: string): string | null {
  if (!BUG_REPORT_FORM_URL) return null;
  const build = nativeBuildNumber();
  // the survey's names for e-mail address, kind of report and version
  const answers = { QID4: email, QID2: '2', QID3: build ? `${appVersion()} (${build})` : appVersion() };
  return `${BUG_REPORT_FORM_URL}?Q_PopulateResponse=${encodeURIComponent(JSON.stringify(answers))}`;
}
