/*
 * Fills the printer page when there is no printer to show, with a welcome, any group invitations
 * and the ways forward. One question shapes the card: does the account have printers that are
 * merely hidden, or none at all? The first case offers the list where they can be shown again, the
 * second explains how to get started; both let the user add a printer or log out. Behind it lie a
 * picture, a video where one may play, and two scrims that darken the edges, while the content
 * scrolls above them.
 */
import { useIsFocused, useNavigation } from '@react-navigation/native';
import { StatusBar } from 'expo-status-bar';
import { Image, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { WELCOME_VIDEO_URL } from '../../config';
import { useTranslation } from '../../i18n/useTranslation';
import { GroupInvitations } from '../../notifications/GroupInvitations';
import { usePrinters } from '../../printer/choice/printersQuery';
import { logout } from '../../session/session';
import { useMyGroupInvites } from '../../skyhub/invites';
import { GradientScrim } from '../../ui/GradientScrim';
import { Icon, VelmarinIcon } from '../../ui/Icon';
import { PAGE_SIDE_PADDING } from '../../ui/page/pageMeasures';
import { useScreenHeading } from '../../ui/page/useScreenHeading';
import { RestingArea } from '../../ui/RestingArea';
import { SECTION_HEADING } from '../../ui/sectionHeading';
import { getThemeColors, type ThemeColors, withAlpha } from '../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../ui/theme/tokens';
import { FramedButton } from '../../ui/FramedButton';
import { TOLD_AT_ONCE } from '../../ui/toldAtOnce';
import { Touchable } from '../../ui/Touchable';
import { useStandsStill } from '../../ui/useStandsStill';
import { WelcomeVideo } from './WelcomeVideo';

/**
 * Caps both the header and the cards, so that their edges line up on a wide screen.
 */
const MAX_CARD_WIDTH = 350;
const BOTTOM_SCRIM_H = 320;
/**
 * React Native's bundler turns a required image into a numeric asset id, hence the cast.
 */
const PICTURE = require('../../../assets/onboarding/onboarding-1.jpg') as number;

/** What lies behind the cards stays dark in the light scheme too, as the video does. */
const BACKDROP = getThemeColors('dark', 'velmarin');
/**
 * The backdrop's own colour at zero opacity, not plain transparent: the scrims then fade in
 * strength alone, without a shift in hue on the way.
 */
const CLEAR = withAlpha(BACKDROP.background, 0);

/** For a user without printers, or who has hidden them all. */
export function PrinterEmptyView() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const insets = useSafeAreaInsets();
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  const welcome = t('printerView.welcome');
  // The same text names the screen and stands in the header, and the ref ties the hook to that
  // header.
  const heading = useScreenHeading<Text>(welcome);
  // This view is shown only if no printer is visible, so any entry in the list must be a hidden
  // one. Two printers give true; an empty list gives false, and so does one that hasn't loaded
  // yet, which means the set-up text stands there until the answer comes. The flag also moves the
  // emphasis: with hidden printers the button that manages them gets the inverse variant and
  // adding one turns neutral.
  const areAllHidden = Boolean(usePrinters().data?.length);
  // The screen stays mounted when another is opened on top of it, so without this the invitations
  // would go on being asked for while nobody looks.
  const isFocused = useIsFocused();
  // they come by themselves, as a first printer does
  const { data: invites = [] } = useMyGroupInvites({ enabled: isFocused, isAwaited: true });
  // The hook comes first in the condition on purpose: behind the && it would run on some renders
  // only, which React forbids. Where the user's screen is to stand still, the picture remains as
  // the backdrop.
  const hasVideo = !useStandsStill() && WELCOME_VIDEO_URL !== '';

  // Later siblings are drawn over earlier ones, so the order here is the layering: the picture,
  // the video over it, the scrims over both, and the scrolling content on top. The picture stays
  // mounted under the video and is what shows until the video has something to draw. It is hidden
  // from screen readers, as it says nothing.
  return (
    <View style={styles.screen} testID="printer-empty-view">
      <StatusBar style="light" />
      <Image aria-hidden source={PICTURE} resizeMode="cover" fadeDuration={0} style={styles.picture} />
      {hasVideo && <WelcomeVideo url={WELCOME_VIDEO_URL} spinnerColor={BACKDROP.accent} />}
      <GradientScrim colors={[BACKDROP.background, CLEAR]} style={[styles.topScrim, { height: insets.top + 96 }]} />
      <GradientScrim colors={[CLEAR, BACKDROP.background]} style={[styles.bottomScrim, { height: BOTTOM_SCRIM_H }]} />
      <ScrollView
        contentContainerStyle={[styles.content, { paddingTop: insets.top + 16, paddingBottom: insets.bottom + 36 }]}
      >
        <View style={styles.header}>
          <Text ref={heading} accessibilityRole="header" style={styles.welcome}>
            {welcome}
          </Text>
          <Touchable
            accessibilityLabel={t('tabs.profile')}
            onPress={() => navigation.navigate('Profile')}
            style={styles.profile}
            testID="empty-profile-button"
          >
            <VelmarinIcon name={Icon.Profile} size={24} color={colors.text} />
          </Touchable>
        </View>
        <RestingArea of={invites.map(({ id }) => id).join()} style={styles.cards}>
          <GroupInvitations {...TOLD_AT_ONCE} />
          <View style={styles.card}>
            <View style={styles.heading}>
              <VelmarinIcon name={Icon.Printer} size={18} color={colors.text} />
              <Text {...SECTION_HEADING} style={styles.title}>
                {t(areAllHidden ? 'printerView.allHidden' : 'printerView.getStartedWithSetup')}
              </Text>
            </View>
            {!areAllHidden && <Text style={styles.subtitle}>{t('printerView.getStartedSubtitle')}</Text>}
            <View style={styles.divider} />
            <View style={styles.buttons}>
              {areAllHidden && (
                <FramedButton
                  label={t('manage.showHideTitle')}
                  variant="inverse"
                  onPress={() => navigation.navigate('ManagePrinters')}
                  testID="empty-manage-printers-button"
                />
              )}
              <FramedButton
                label={t('printerView.addPrinter')}
                variant={areAllHidden ? 'neutral' : 'inverse'}
                onPress={() => navigation.navigate('QRPairing')}
                testID="empty-add-printer-button"
              />
              <FramedButton label={t('profile.logOut')} onPress={() => void logout()} testID="empty-logout-button" />
            </View>
          </View>
        </RestingArea>
      </ScrollView>
    </View>
  );
}

/**
 * The screen itself takes the dark backdrop, while the header and the cards follow the user's
 * theme. The content grows to at least the full height and spreads its two children apart, which
 * puts the header at the top and the cards at the bottom; where they don't fit, the same container
 * scrolls.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    screen: { flex: 1, overflow: 'hidden', backgroundColor: BACKDROP.background },
    picture: { position: 'absolute', width: '100%', height: '100%' },
    topScrim: { position: 'absolute', top: 0, left: 0, right: 0 },
    bottomScrim: { position: 'absolute', bottom: 0, left: 0, right: 0 },
    content: {
      flexGrow: 1,
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: 24,
      paddingHorizontal: PAGE_SIDE_PADDING,
    },
    header: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      width: '100%',
      maxWidth: MAX_CARD_WIDTH,
      minHeight: 64,
      paddingLeft: 24,
      paddingRight: 12,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: cornerRadius.pill,
      backgroundColor: colors.card,
    },
    welcome: { flexShrink: 1, color: colors.text, fontFamily: fontFamily.medium, fontSize: 16 },
    profile: { width: 40, height: 40, alignItems: 'center', justifyContent: 'center' },
    cards: { gap: 12, width: '100%', maxWidth: MAX_CARD_WIDTH },
    card: {
      gap: 12,
      padding: 16,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: cornerRadius.xl,
      backgroundColor: colors.s3,
    },
    heading: { flexDirection: 'row', alignItems: 'center', gap: 8 },
    title: { flex: 1, color: colors.text, fontFamily: fontFamily.medium, fontSize: 16 },
    subtitle: { color: colors.textSecondary, fontFamily: fontFamily.regular, fontSize: 14, lineHeight: 20 },
    divider: { height: 1, backgroundColor: colors.separator },
    buttons: { gap: 4 },
  });
