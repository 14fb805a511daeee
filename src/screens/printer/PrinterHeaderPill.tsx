import { StyleSheet, View } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import { PrinterAvatar } from '../../printer/PrinterAvatar';
import { Icon, VelmarinIcon } from '../../ui/Icon';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../ui/theme/themeStore';
import { cornerRadius } from '../../ui/theme/tokens';
import { Touchable } from '../../ui/Touchable';
import { PRINTER_APP_BAR_PILL_H } from './measures';
import { PrinterLabel, type PrinterLabelProps } from './PrinterLabel';

export interface PrinterHeaderPillProps extends PrinterLabelProps {
  thumbnailUri: string | null;
  progressPct: number | null;
  hasNotification: boolean;
  onPress?: () => void;
  onAccountPress?: () => void;
  /** Without it there is no such button. */
  onTimelapsesPress?: () => void;
}

// a glyph is 24 wide and its neighbour 25 away; a finger needs 44 both ways
const HIT_SLOP = { top: 16, bottom: 16, left: 12, right: 12 };

export function PrinterHeaderPill({
  thumbnailUri,
  progressPct,
  hasNotification,
  onPress,
  onAccountPress,
  onTimelapsesPress,
  ...label
}: PrinterHeaderPillProps) {
  const { t } = useTranslation();
  const account = t('tabs.profile');
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  return (
    <View style={styles.pill}>
      <Touchable disabled={!onPress} onPress={onPress} style={styles.printer} testID="printer-name">
        <PrinterAvatar state={label.state} thumbnailUri={thumbnailUri} progressPct={progressPct} name={label.name} />
        <PrinterLabel {...label} />
      </Touchable>
      <View style={styles.actions}>
        {onTimelapsesPress && (
          <>
            <Touchable
              accessibilityLabel={t('timelapses.title')}
              hitSlop={HIT_SLOP}
              onPress={onTimelapsesPress}
              pressedOpacity={0.8}
              testID="timelapses-button"
            >
              <VelmarinIcon name={Icon.Timelapses} size={24} color={colors.iconMuted} />
            </Touchable>
            <View style={styles.divider} />
          </>
        )}
        <Touchable
          accessibilityLabel={hasNotification ? t('notifications.unreadLabel', { label: account }) : account}
          disabled={!onAccountPress}
          hitSlop={HIT_SLOP}
          onPress={onAccountPress}
          pressedOpacity={0.8}
          testID="account-button"
        >
          <VelmarinIcon name={Icon.Profile} size={24} color={colors.iconMuted} />
          {hasNotification && <View style={styles.notificationDot} testID="account-notification-dot" />}
        </Touchable>
      </View>
    </View>
  );
}

const createStyles = (colors: ThemeColors) => {
  const isDark = colors.scheme === 'dark';
  return StyleSheet.create({
    pill: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 8,
      height: PRINTER_APP_BAR_PILL_H,
      padding: 3,
      borderWidth: 1,
      borderColor: colors.s3,
      borderRadius: cornerRadius.pill,
      backgroundColor: colors.backgroundElevated,
      shadowColor: '#000',
      shadowOpacity: isDark ? 0.2 : 0.05,
      shadowRadius: isDark ? 8 : 10,
      shadowOffset: { width: 0, height: 4 },
    },
    printer: {
      flex: 1,
      minWidth: 0,
      flexDirection: 'row',
      alignItems: 'center',
      gap: 8,
      borderRadius: cornerRadius.pill,
    },
    actions: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 12,
      height: 56,
      paddingHorizontal: 16,
      borderWidth: 1,
      borderColor: colors.s3,
      borderRadius: cornerRadius.pill,
      backgroundColor: colors.s1,
      boxShadow: [{ inset: true, offsetX: 0, offsetY: 4, blurRadius: 8, color: `rgba(0,0,0,${isDark ? 0.2 : 0.05})` }],
    },
    divider: { width: 1, height: 20, backgroundColor: colors.border },
    notificationDot: {
      position: 'absolute',
      top: -6,
      right: -6,
      width: 18,
      height: 18,
      borderRadius: 9,
      borderWidth: 2,
      borderColor: colors.s1,
      backgroundColor: colors.accent,
    },
  });
};
