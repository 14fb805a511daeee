import { useNavigation } from '@react-navigation/native';
import { useTranslation } from 'react-i18next';

import { usePrefetchNotificationSettings } from '../skyhub/notificationSettings';
import { SettingsRow } from '../ui/settings/SettingsRow';

/** The rows of the user's own page that are about notifications. */
export function NotificationRows() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  usePrefetchNotificationSettings();
  return (
    <SettingsRow
      label={t('profile.notificationSettings')}
      onPress={() => navigation.navigate('NotificationSettings')}
      testID="profile-notification-settings-row"
    />
  );
}
