import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { displayVersion } from '../../platform/appVersion';
import type { SkyhubUser } from '../../session/restClient';
import { HEADER_BAR_HEIGHT } from '../../ui/BlurHeader';
import { ConfirmationTray } from '../../ui/popup/ConfirmationTray';
import { PageHeader } from '../../ui/PageHeader';
import { SentryMask } from '../../ui/SentryMask';
import { SettingsGroup } from '../../ui/settings/SettingsGroup';
import { SettingsRow } from '../../ui/settings/SettingsRow';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemedStyles } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';

interface AccountScreenProps {
  user: SkyhubUser;
  onLogout: () => Promise<void>;
}

export function AccountScreen({ user, onLogout }: AccountScreenProps) {
  const { t } = useTranslation();
  const { top, bottom } = useSafeAreaInsets();
  const styles = useThemedStyles(createStyles);
  const [isAsking, setIsAsking] = useState(false);
  const name = `${user.first_name} ${user.last_name}`.trim() || t('profile.userFallback');

  return (
    <View style={styles.screen}>
      <PageHeader title={t('profile.accountTitle')} />
      <ScrollView
        contentContainerStyle={[
          styles.content,
          { paddingTop: top + HEADER_BAR_HEIGHT + 24, paddingBottom: bottom + 24 },
        ]}
      >
        <SentryMask>
          <Text accessibilityRole="header" style={styles.name} testID="account-name">
            {name}
          </Text>
          <Text style={styles.email}>{user.email}</Text>
        </SentryMask>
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
      </ScrollView>
      <ConfirmationTray
        visible={isAsking}
        type="dangerous"
        operationName={t('confirmation.logOut')}
        confirmationText={t('confirmation.logOutMessage')}
        onConfirm={() => void onLogout()}
        onClose={() => setIsAsking(false)}
      />
    </View>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    screen: { flex: 1, backgroundColor: colors.background },
    content: { paddingHorizontal: 16, gap: 24, width: '100%', maxWidth: 640, alignSelf: 'center' },
    name: { color: colors.text, fontFamily: fontFamily.medium, fontSize: 24, lineHeight: 32 },
    email: { color: colors.textSecondary, fontFamily: fontFamily.regular, fontSize: 16, lineHeight: 24 },
    version: { color: colors.textSecondary, fontFamily: fontFamily.regular, fontSize: 14, textAlign: 'center' },
  });
