import { View } from 'react-native';

import type { CrashMaskView, LoadCrashClient } from './crashClientTypes';
import { importLater } from './importLater';

const EARLY_ERROR_LIMIT = 20;

/** The library is larger than the rest of the telemetry together, so it waits; errors until then are kept for it. */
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

  importLater(
    () => import('@sentry/react-native'),
    (client) => {
      window.removeEventListener('error', onError);
      window.removeEventListener('unhandledrejection', onRejection);
      onLoaded(client);
      for (const error of earlyErrors) {
        client.captureException(error, { mechanism: { type: 'early', handled: false } });
      }
    },
  );
};

/** In a browser the crash reporter takes no pictures. */
export const crashMaskView: CrashMaskView = () => View;
