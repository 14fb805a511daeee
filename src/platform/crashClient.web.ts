import { View } from 'react-native';

import type { CrashClient, CrashMaskView, LoadCrashClient } from './crashClientTypes';
import { afterFirstPicture } from './firstPicture';

const EARLY_ERROR_LIMIT = 20;
const RETRY_MS = 30_000;

/** The library is as large as the rest of the telemetry together, so it waits; errors until then are kept for it. */
export const loadCrashClient: LoadCrashClient = (onLoaded) => {
  const earlyErrors: unknown[] = [];
  const keep = (error: unknown) => {
    if (earlyErrors.length < EARLY_ERROR_LIMIT) {
      earlyErrors.push(error);
    }
  };
  const onError = (event: ErrorEvent) => keep(event.error ?? event.message);
  const onRejection = (event: PromiseRejectionEvent) => keep(event.reason);
  window.addEventListener('error', onError);
  window.addEventListener('unhandledrejection', onRejection);

  const load = async () => {
    let client: CrashClient;
    try {
      client = await import('@sentry/react-native');
    } catch {
      setTimeout(() => void load(), RETRY_MS);
      return;
    }
    window.removeEventListener('error', onError);
    window.removeEventListener('unhandledrejection', onRejection);
    onLoaded(client);
    for (const error of earlyErrors) {
      client.captureException(error, { mechanism: { type: 'early', handled: false } });
    }
  };
  afterFirstPicture(() => void load());
};

/** In a browser the crash reporter takes no pictures. */
export const crashMaskView: CrashMaskView = () => View;
