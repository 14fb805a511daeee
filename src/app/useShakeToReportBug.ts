import { useEffect } from 'react';

import { watchAcceleration } from '../platform/acceleration';
import { appBugReportUrl } from '../telemetry/appBugReportUrl';
import { createShakeDetector } from '../telemetry/shakeDetector';
import { i18n } from '../i18n/i18n';
import { areScreensCovered } from '../ui/popup/screenCovers';
import { navigationRef } from './navigation/navigationRef';

const READING_INTERVAL_MS = 50;

/** Who shakes the phone gets the form for faults of the app. */
export function useShakeToReportBug(enabled: boolean): void {
  const url = enabled ? appBugReportUrl() : null;
  useEffect(() => {
    if (!url) return undefined;
    const isShake = createShakeDetector();
    return watchAcceleration(READING_INTERVAL_MS, ({ atMs, ...acceleration }) => {
      // in the middle of a question nobody wants to be taken elsewhere
      if (isShake(acceleration, atMs) && !areScreensCovered()) openForm(url);
    });
  }, [url]);
}

/** In the app's browser, unless the user is in there already. */
function openForm(url: string) {
  if (!navigationRef.isReady() || navigationRef.getCurrentRoute()?.name === 'InternalBrowser') return;
  navigationRef.navigate('InternalBrowser', { url, title: i18n.t('profile.appBugReport') });
}
