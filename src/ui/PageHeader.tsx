import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';

import { BlurHeader, HEADER_BAR_HEIGHT } from './BlurHeader';
import { Icon, VelmarinIcon } from './Icon';
import { useThemeColors } from './theme/themeStore';
import { fontFamily } from './theme/tokens';
import { Touchable } from './Touchable';
import { useGoBack } from './useGoBack';

/** The header of a page that was opened over another one: the way back and the page's name. */
export function PageHeader({ title }: { title: string }) {
  const { t } = useTranslation();
  const colors = useThemeColors();
  const goBack = useGoBack();
  return (
    <BlurHeader>
      <View style={styles.bar}>
        <Touchable accessibilityLabel={t('login.back')} onPress={goBack} style={styles.back} testID="page-back">
          <VelmarinIcon name={Icon.ArrowLeft} size={24} color={colors.text} />
        </Touchable>
        <Text accessibilityRole="header" numberOfLines={1} style={[styles.title, { color: colors.text }]}>
          {title}
        </Text>
        <View style={styles.back} />
      </View>
    </BlurHeader>
  );
}

const styles = StyleSheet.create({
  bar: { height: HEADER_BAR_HEIGHT, flexDirection: 'row', alignItems: 'center', paddingHorizontal: 8 },
  back: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
  title: { flex: 1, textAlign: 'center', fontFamily: fontFamily.medium, fontSize: 18 },
});
