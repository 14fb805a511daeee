import type { CreateSessionReplay, ReplayMaskView, SessionReplay } from './sessionReplayTypes';

interface ReplayLibrary {
  SessionReplayPlugin: new (options: {
    sampleRate: number;
    autoStart: boolean;
    enableRemoteConfig: boolean;
    privacyConfig: { maskLevel: 'light' | 'medium' | 'conservative' };
  }) => SessionReplay;
  AmpMaskView: NonNullable<ReturnType<ReplayMaskView>>;
}

export const createSessionReplay: CreateSessionReplay = (sampleRate) => {
  const library = loadLibrary();
  return (
    library &&
    new library.SessionReplayPlugin({
      sampleRate,
      autoStart: false,
      // Otherwise a setting of the service could take the masks off.
      enableRemoteConfig: false,
      // Every text field is masked.
      privacyConfig: { maskLevel: 'medium' },
    })
  );
};

export const replayMaskView: ReplayMaskView = () => loadLibrary()?.AmpMaskView ?? null;

function loadLibrary(): ReplayLibrary | null {
  try {
    return require('@amplitude/plugin-session-replay-react-native') as ReplayLibrary;
  } catch {
    return null; // a development client without the library's native part
  }
}
