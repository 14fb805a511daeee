import { Linking } from 'react-native';

import type { OpenSystemSettings } from './systemSettingsTypes';

export const openSystemSettings: OpenSystemSettings = () => {
  Linking.openSettings().catch(() => {}); // the user sees that nothing opened
};
