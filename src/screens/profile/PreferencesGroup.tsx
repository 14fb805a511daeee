import { useNavigation } from '@react-navigation/native';
import { useRef } from 'react';
import { StyleSheet } from 'react-native';

import { getLanguageNativeName } from '../../i18n/languages';
import { useTranslation } from '../../i18n/useTranslation';
import { NotificationRows } from '../../notifications/NotificationRows';
import { useAppearanceChoices } from '../../printer/useAppearanceChoices';
import type { PopupHandle } from '../../ui/popup/PopupModal';
import { SettingsGroup } from '../../ui/settings/SettingsGroup';
import { SettingsRow } from '../../ui/settings/SettingsRow';
import { ACCENT_PALETTE, isVanguardEdition } from '../../ui/theme/colors';
import { useIsDark } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';
import { LanguagePickerSheet } from './LanguagePickerSheet';

export function PreferencesGroup() {
  const { t, i18n } = useTranslation();
  const navigation = useNavigation();
  const { accentChoice } = useAppearanceChoices();
  const scheme = useIsDark() ? 'dark' : 'light';
  const languages = useRef<PopupHandle>(null);
  return (
    <SettingsGroup title={t('profile.preferences')}>
      <SettingsRow
        label={t('profile.appearance')}
        value={isVanguardEdition(accentChoice) ? t('appearance.vanguardEdition') : undefined}
        valueStyle={[styles.edition, { color: ACCENT_PALETTE[accentChoice][scheme] }]}
        onPress={() => navigation.navigate('Appearance')}
        testID="profile-appearance-row"
      />
      <SettingsRow
        label={t('profile.language')}
        value={getLanguageNativeName(i18n.language)}
        effect="acts"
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

const styles = StyleSheet.create({ edition: { fontFamily: fontFamily.vanguard, fontSize: 16, letterSpacing: -0.64 } });
