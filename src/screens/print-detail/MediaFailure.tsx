/*
 * Draws a centred card with a failure text and a retry button. It keeps no state and loads nothing
 * itself: a press is handed to `onRetry`, so whoever renders the card must start the new load and
 * take the card away once something can be shown.
 */
import { StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import { FramedButton } from '../../ui/FramedButton';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemedStyles } from '../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../ui/theme/tokens';
import { TOLD_AT_ONCE } from '../../ui/toldAtOnce';

/** Stands where a picture or film would be that could not be loaded. */
export function MediaFailure({ onRetry }: { onRetry: () => void }) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  return (
    <View style={styles.area}>
      <View style={styles.box} testID="hero-media-failed">
        <Text {...TOLD_AT_ONCE} style={styles.text}>
          {t('jobDetail.downloadFailed')}
        </Text>
        <FramedButton label={t('printDetail.retry')} shape="pill" onPress={onRetry} testID="hero-media-retry" />
      </View>
    </View>
  );
}

/**
 * The area grows to fill its parent and centres the box, so the parent has to have a height of its
 * own for the card to stand in the middle.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    area: { flex: 1, alignItems: 'center', justifyContent: 'center' },
    box: {
      alignItems: 'center',
      gap: 12,
      paddingHorizontal: 24,
      paddingVertical: 16,
      borderRadius: cornerRadius.xl,
      backgroundColor: colors.cardAlt,
    },
    text: { fontFamily: fontFamily.medium, fontSize: 14, lineHeight: 21, color: colors.text },
  });
