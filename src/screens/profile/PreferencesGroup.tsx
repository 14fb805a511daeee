import { useNavigation } from '@react-navigation/native';
import { useRef } from 'react';
import { useTranslation } from 'react-i18next';

import { getLanguageNativeName } from '../../i18n/languages';
import { NotificationRows } from '../../notifications/NotificationRows';
import type { PopupHandle } from '../../ui/popup/PopupModal';
import { SettingsGroup } from '../../ui/settings/SettingsGroup';
import { SettingsRow } from '../../ui/settings/SettingsRow';
import { LanguagePickerSheet } from './LanguagePickerSheet';

export function PreferencesGroup() {
  const { t, i18n } = useTranslation();
  const navigation = useNavigation();
  const languages = useRef<PopupHandle>(null);
  return (
    <SettingsGroup title={t('profile.preferences')}>
      <SettingsRow
        label={t('profile.language')}
        value={getLanguageNativeName(i18n.language)}
        onPress={() => languages.current?.present()}
        testID="profile-language-row"
      />
      <NotificationRows />
      <SettingsRow
        label={t('profile.printers')}
        showSeparator={false}
        onPress={() => navigation.navigate('ManagePrinters')}
        testID="profile-manage-printers-button"
      />
      <LanguagePickerSheet sheetRef={languages} />
    </SettingsGroup>
  );
}
