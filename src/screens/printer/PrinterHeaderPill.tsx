import { StyleSheet, View } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import { PrinterAvatar } from '../../printer/PrinterAvatar';
import { Icon, VelmarinIcon } from '../../ui/Icon';
import { useScreenHeading } from '../../ui/page/useScreenHeading';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../ui/theme/themeStore';
import { cornerRadius } from '../../ui/theme/tokens';
import { Touchable } from '../../ui/Touchable';
import { useFormFactor } from '../../ui/useFormFactor';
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

// a glyph is 24 wide and its neighbour 25 away, or 21 on a narrow phone; a finger needs 44 both ways
const HIT_SLOP = { top: 16, bottom: 16, left: 12, right: 12 };
const NARROW_HIT_SLOP = { ...HIT_SLOP, left: 10, right: 10 };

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
  const heading = useScreenHeading<View>(label.name);
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  const { isNarrow } = useFormFactor();
  const hitSlop = isNarrow ? NARROW_HIT_SLOP : HIT_SLOP;
  return (
    <View style={[styles.pill, isNarrow && styles.narrowPill]}>
      <Touchable ref={heading} disabled={!onPress} onPress={onPress} style={styles.printer} testID="printer-name">
        <PrinterAvatar state={label.state} thumbnailUri={thumbnailUri} progressPct={progressPct} name={label.name} />
        <PrinterLabel {...label} />
      </Touchable>
      <View style={[styles.actions, isNarrow && styles.narrowActions]}>
        {onTimelapsesPress && (
          <>
            <Touchable
              accessibilityLabel={t('timelapses.title')}
              hitSlop={hitSlop}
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
          hitSlop={hitSlop}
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
    // the state needs the room more than what stands around it
    narrowPill: { gap: 4 },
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
    narrowActions: { gap: 10, paddingHorizontal: 10 },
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
