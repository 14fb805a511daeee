import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text } from 'react-native';

import { displayVersion } from '../../platform/appVersion';
import { formatFullName } from '../../i18n/format';
import { useSignedIn } from '../../session/SignedIn';
import { ConfirmationTray } from '../../ui/popup/ConfirmationTray';
import { PageContent, PageFrame } from '../../ui/page/PageFrame';
import { SentryMask } from '../../ui/SentryMask';
import { SettingsGroup } from '../../ui/settings/SettingsGroup';
import { SettingsRow } from '../../ui/settings/SettingsRow';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemedStyles } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';

export function AccountScreen() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { user, logOut } = useSignedIn();
  const styles = useThemedStyles(createStyles);
  const [isAsking, setIsAsking] = useState(false);
  const name = formatFullName(user.first_name, user.last_name) || t('profile.userFallback');

  return (
    <PageFrame title={t('profile.accountTitle')}>
      <PageContent>
        <SentryMask>
          <Text accessibilityRole="header" style={styles.name} testID="account-name">
            {name}
          </Text>
          <Text style={styles.email}>{user.email}</Text>
        </SentryMask>
        <SettingsGroup title={t('profile.preferences')}>
          <SettingsRow
            label={t('profile.printers')}
            showSeparator={false}
            onPress={() => navigation.navigate('ManagePrinters')}
            testID="profile-printers-row"
          />
        </SettingsGroup>
        <SettingsGroup title={t('profile.support')}>
          <SettingsRow
            label={t('profile.appOnboarding')}
            showSeparator={false}
            onPress={() => navigation.navigate('AppOnboarding')}
            testID="profile-app-onboarding-row"
          />
        </SettingsGroup>
        <SettingsGroup title={t('profile.accountManagement')} variant="danger">
          <SettingsRow
            label={t('profile.logOut')}
            dangerous
            showSeparator={false}
            onPress={() => setIsAsking(true)}
            testID="log-out"
          />
        </SettingsGroup>
        <Text style={styles.version}>{t('profile.appVersion', { version: displayVersion() })}</Text>
      </PageContent>
      <ConfirmationTray
        visible={isAsking}
        type="dangerous"
        operationName={t('confirmation.logOut')}
        confirmationText={t('confirmation.logOutMessage')}
        onConfirm={() => void logOut()}
        onClose={() => setIsAsking(false)}
      />
    </PageFrame>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    name: { color: colors.text, fontFamily: fontFamily.medium, fontSize: 24, lineHeight: 32 },
    email: { color: colors.textSecondary, fontFamily: fontFamily.regular, fontSize: 16, lineHeight: 24 },
    version: { color: colors.textSecondary, fontFamily: fontFamily.regular, fontSize: 14, textAlign: 'center' },
  });
