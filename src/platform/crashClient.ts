import type { CrashClient, CrashMaskView, LoadCrashClient } from './crashClientTypes';

/** At once: what kills the process in its first second could not be reported later. */
export const loadCrashClient: LoadCrashClient = (onLoaded) => onLoaded(library());

export const crashMaskView: CrashMaskView = () => library().Mask as ReturnType<CrashMaskView>;

/** Loaded only where reporting is on. */
function library(): CrashClient {
  return require('@sentry/react-native') as CrashClient;
}
