import { StyleSheet, View } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import { useMarkAllAsRead } from '../../skyhub/events';
import { Icon, type IconGlyph, VelmarinIcon } from '../../ui/Icon';
import { ListHeader } from '../../ui/page/ListHeader';
import { SegTabs } from '../../ui/SegTabs';
import { useThemeColors } from '../../ui/theme/themeStore';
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
  const markAllAsRead = useMarkAllWithToast();
  return (
    <ListHeader
      title={t('notifications.title')}
      topPad={topPad}
      back={
        onBack && (
          <View style={styles.back}>
            <HeaderButton
              icon={Icon.ArrowLeft}
              accessibilityLabel={t('login.back')}
              effect="steps"
              onPress={onBack}
              testID="notifications-back"
            />
          </View>
        )
      }
      actions={
        <View style={styles.actions}>
          {tab === 'all' && (
            <HeaderButton
              icon={Icon.Filter}
              hasDot={isFiltered}
              accessibilityLabel={t('notifications.openFilterA11y')}
              aria-selected={isFiltered}
              onPress={onOpenFilter}
              testID="notifications-filter"
            />
          )}
          <HeaderButton
            icon={Icon.CheckmarkDouble}
            accessibilityLabel={t('notifications.markAllAsRead')}
            onPress={markAllAsRead}
            effect="acts"
            testID="notifications-mark-all-read"
          />
        </View>
      }
    >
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
    </ListHeader>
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

interface HeaderButtonProps extends Omit<TouchableProps, 'style' | 'children'> {
  icon: IconGlyph;
  hasDot?: boolean;
}

function HeaderButton({ icon, hasDot = false, ...touchable }: HeaderButtonProps) {
  const { text, accent } = useThemeColors();
  return (
    <Touchable {...touchable} style={styles.button}>
      <VelmarinIcon name={icon} size={24} color={text} />
      {hasDot && <View style={[styles.dot, { backgroundColor: accent }]} />}
    </Touchable>
  );
}

const BUTTON_SIZE = 44;
/** Brings the icons in line with the tabs. */
const OUTDENT = -10;

const styles = StyleSheet.create({
  back: { marginLeft: OUTDENT },
  actions: { flexDirection: 'row', marginRight: OUTDENT },
  button: { width: BUTTON_SIZE, height: BUTTON_SIZE, alignItems: 'center', justifyContent: 'center' },
  dot: { position: 'absolute', top: 8, right: 8, width: 8, height: 8, borderRadius: 4 },
});
