import { AppState } from 'react-native';

import type { WatchCameraAccess } from './watchCameraAccessTypes';

export const watchCameraAccess: WatchCameraAccess = (onChange) => {
  const subscription = AppState.addEventListener('change', (state) => {
    if (state === 'active') onChange();
  });
  return () => subscription.remove();
};
