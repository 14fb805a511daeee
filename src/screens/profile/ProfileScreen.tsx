/*
 * Lays out the profile page as one scrolling column of groups under a title whose style follows
 * the scroll position. usePageScroll supplies the scroll props and the top inset, while
 * useTitleAfterName supplies the scroll handler and the title style that belongs to it. The groups
 * fetch their own data, so little is passed down to them. A blur lies over the lower edge, and
 * both it and the padding at the end grow with the phone's bottom inset.
 */
import { StyleSheet } from 'react-native';
import Animated from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useTranslation } from '../../i18n/useTranslation';
import { PageFrame } from '../../ui/page/PageFrame';
import { scrollPadding } from '../../ui/page/scrollPadding';
import { usePageScroll } from '../../ui/page/usePageScroll';
import { ProgressiveBlur } from '../../ui/ProgressiveBlur';
import { SettingsGroup } from '../../ui/settings/SettingsGroup';
import { SettingsRow } from '../../ui/settings/SettingsRow';
import { CacheSettingsSection } from './CacheSettingsSection';
import { LogOutRow } from './LogOutRow';
import { MAKER_PAGES } from './makerPages';
import { PreferencesGroup } from './PreferencesGroup';
import { ProfileName } from './ProfileName';
import { Shortcuts } from './Shortcuts';
import { SupportGroup } from './SupportGroup';
import { useOpenPage } from './useOpenPage';
import { useTitleAfterName } from './useTitleAfterName';
import { VersionFooter } from './VersionFooter';

/** The page fades out at its lower end. */
const FADE_HEIGHT = 72;
/**
 * Room below the last row, on top of the bottom inset: with an inset of 34 the content ends 90
 * above the edge, and the blur is 106 high.
 */
const END_GAP = 56;

/** The user's own page: who he is, how the app looks and speaks, help, and the way out. */
export function ProfileScreen() {
  const { t } = useTranslation();
  const openPage = useOpenPage();
  // Account deletion goes through the support page, so without that page its row is left out and
  // the log-out row, then the last one, draws no separator.
  const { support: supportPage } = MAKER_PAGES;
  const { bottom } = useSafeAreaInsets();
  const { contentTop, props } = usePageScroll();
  const { titleStyle, onScroll } = useTitleAfterName();
  // The order of the scroll view's props matters: onScroll and style come after the spread and
  // replace whatever it holds under those names, while contentContainerStyle lists the spread's
  // own value first in order to keep it. The blur takes no touches, so rows beneath it can still
  // be pressed.
  return (
    <PageFrame title={t('profile.accountTitle')} titleStyle={titleStyle} testID="profile-screen">
      <Animated.ScrollView
        {...props}
        onScroll={onScroll}
        scrollEventThrottle={16}
        style={scrollPadding(contentTop, bottom + FADE_HEIGHT)}
        contentContainerStyle={[props.contentContainerStyle, styles.content, { paddingBottom: bottom + END_GAP }]}
      >
        <ProfileName />
        <Shortcuts />
        <PreferencesGroup />
        <SupportGroup />
        <CacheSettingsSection />
        <SettingsGroup title={t('profile.accountManagement')} variant="danger">
          <LogOutRow showSeparator={supportPage !== null} />
          {supportPage && (
            <SettingsRow
              label={t('profile.deleteAccount')}
              dangerous
              showSeparator={false}
              onPress={() => openPage(supportPage, t('profile.deleteAccount'))}
              testID="profile-delete-account-row"
            />
          )}
        </SettingsGroup>
        <VersionFooter />
      </Animated.ScrollView>
      <ProgressiveBlur side="bottom" pointerEvents="none" style={[styles.fade, { height: bottom + FADE_HEIGHT }]} />
    </PageFrame>
  );
}

const styles = StyleSheet.create({
  content: { gap: 24 },
  fade: { position: 'absolute', left: 0, right: 0, bottom: 0 },
});
