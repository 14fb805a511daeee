import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';

import { useMarkAllAsRead } from '../../skyhub/events';
import { FittedText } from '../../ui/FittedText';
import { Icon, VelmarinIcon } from '../../ui/Icon';
import { PAGE_MAX_WIDTH, PAGE_SIDE_PADDING } from '../../ui/page/pageMeasures';
import { SegTabs } from '../../ui/SegTabs';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';
import { useToast } from '../../ui/toast/toast';
import { Touchable, type TouchableProps } from '../../ui/Touchable';

export type NotificationsTab = 'current' | 'all';

interface NotificationsHeaderProps {
  tab: NotificationsTab;
  onTabChange: (tab: NotificationsTab) => void;
  /** Where there is something unread. */
  unread: Record<NotificationsTab, boolean>;
  onOpenFilter: () => void;
  isFiltered: boolean;
  onBack?: () => void;
  topPad: number;
}

export function NotificationsHeader(props: NotificationsHeaderProps) {
  const { tab, onTabChange, unread, onOpenFilter, isFiltered, onBack, topPad } = props;
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  const markAllAsRead = useMarkAllWithToast();
  return (
    <View style={[styles.header, { paddingTop: topPad }]}>
      <View style={styles.column}>
        <View style={styles.titleRow}>
          {onBack && (
            <HeaderButton accessibilityLabel={t('login.back')} onPress={onBack} testID="notifications-back">
              <HeaderIcon name={Icon.ArrowLeft} />
            </HeaderButton>
          )}
          <FittedText accessibilityRole="header" style={styles.title}>
            {t('notifications.title')}
          </FittedText>
          {tab === 'all' && (
            <HeaderButton
              accessibilityLabel={t('notifications.openFilterA11y')}
              aria-selected={isFiltered}
              onPress={onOpenFilter}
              testID="notifications-filter"
            >
              <HeaderIcon name={Icon.Filter} />
              {isFiltered && <View style={styles.dot} />}
            </HeaderButton>
          )}
          <HeaderButton
            accessibilityLabel={t('notifications.markAllAsRead')}
            onPress={markAllAsRead}
            testID="notifications-mark-all-read"
          >
            <HeaderIcon name={Icon.CheckmarkDouble} />
          </HeaderButton>
        </View>
        <SegTabs
          animated
          analyticsName="notifications_scope"
          value={tab}
          onChange={onTabChange}
          options={[
            {
              value: 'current',
              label: t('notifications.tabCurrent'),
              badge: unread.current,
              testID: 'notifications-segment-current',
            },
            { value: 'all', label: t('notifications.tabAll'), badge: unread.all, testID: 'notifications-segment-all' },
          ]}
        />
      </View>
    </View>
  );
}

function useMarkAllWithToast() {
  const { t } = useTranslation();
  const { showToast } = useToast();
  const { mutate, isPending } = useMarkAllAsRead();
  return () => {
    if (isPending) return;
    mutate(undefined, {
      onSuccess: () => showToast({ variant: 'success', message: t('notifications.markAllAsReadSuccess') }),
      onError: () => showToast({ variant: 'error', message: t('notifications.markAllAsReadError') }),
    });
  };
}

function HeaderButton({ children, ...touchable }: Omit<TouchableProps, 'style'> & { children: ReactNode }) {
  return (
    <Touchable {...touchable} style={buttonStyles.button}>
      {children}
    </Touchable>
  );
}

function HeaderIcon({ name }: { name: (typeof Icon)[keyof typeof Icon] }) {
  return <VelmarinIcon name={name} size={24} color={useThemeColors().text} />;
}

const buttonStyles = StyleSheet.create({
  button: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
});

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    header: { borderBottomWidth: 1, borderColor: colors.border },
    column: {
      width: '100%',
      maxWidth: PAGE_MAX_WIDTH,
      alignSelf: 'center',
      gap: 8,
      paddingHorizontal: PAGE_SIDE_PADDING,
      paddingBottom: 12,
    },
    // the icons of the buttons stand in line with the tabs
    titleRow: { minHeight: 44, marginHorizontal: -10, flexDirection: 'row', alignItems: 'center' },
    title: { flex: 1, marginLeft: 10, color: colors.text, fontFamily: fontFamily.medium, fontSize: 24, lineHeight: 32 },
    dot: {
      position: 'absolute',
      top: 8,
      right: 8,
      width: 8,
      height: 8,
      borderRadius: 4,
      backgroundColor: colors.accent,
    },
  });
