import { useEffect } from 'react';

import { watchAcceleration } from '../platform/acceleration';
import { openExternalUrl } from '../platform/openExternalUrl';
import { appBugReportUrl } from '../telemetry/appBugReportUrl';
import { createShakeDetector } from '../telemetry/shakeDetector';
import { areScreensCovered } from '../ui/popup/screenCovers';

const READING_INTERVAL_MS = 50;

/** Who shakes the phone gets the form for faults of the app. */
export function useShakeToReportBug(email: string, enabled: boolean): void {
  const url = enabled ? appBugReportUrl(email) : null;
  useEffect(() => {
    if (!url) return undefined;
    const isShake = createShakeDetector();
    return watchAcceleration(READING_INTERVAL_MS, ({ atMs, ...acceleration }) => {
      // in the middle of a question nobody wants to be taken elsewhere
      if (isShake(acceleration, atMs) && !areScreensCovered()) void openExternalUrl(url);
    });
  }, [url]);
}
