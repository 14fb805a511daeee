/*
 * Shows the welcome pages: pictures and videos behind, a tray with text and buttons in front. The
 * pager owns the current page, which picks the picture, the video, the dot and the heading. A
 * video that has played through moves the pager on, as do the buttons and the swipe. Leaving
 * forwards, by skipping or by finishing, goes through a single function that works once.
 */
import { StatusBar } from 'expo-status-bar';
import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import { useSharedValue } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { ONBOARDING_VIDEO_URLS } from '../../config';
import { useTranslation } from '../../i18n/useTranslation';
import { AnalyticsEvent, trackEvent } from '../../telemetry/analytics';
import { CLIPPED } from '../../ui/clipped';
import { GradientScrim } from '../../ui/GradientScrim';
import { useScreenHeading } from '../../ui/page/useScreenHeading';
import { useHardwareBack } from '../../ui/useHardwareBack';
import { HeroPictures } from './HeroPictures';
import { HeroVideo } from './HeroVideo';
import { WelcomeButtons } from './OnboardingButtons';
import { OnboardingPagination } from './OnboardingPagination';
import { OnboardingTray } from './OnboardingTray';
import { SkipChip } from './SkipChip';
import { TextPager } from './TextPager';
import { usePager } from './usePager';
import { useStandsStill } from '../../ui/useStandsStill';
import { WELCOME_PAGES } from './welcomePages';
import { WelcomeText } from './WelcomeText';

const TURN = { duration: 320 };
const SCRIM = ['rgba(17,17,16,0.7)', 'rgba(17,17,16,0)'] as const;
const SCRIM_BELOW_STATUS_BAR = 24;

interface OnboardingScreenProps {
  /** The user has finished or skipped the pages. */
  onComplete: () => void;
  /** The system back button on the first page. Says whether that led anywhere. */
  onBack: () => boolean;
}

/** What the app is for, in three pages, before the first sign-in. */
export function OnboardingScreen({ onComplete, onBack }: OnboardingScreenProps) {
  const { t } = useTranslation();
  const { top } = useSafeAreaInsets();
  const pager = usePager({ pageCount: WELCOME_PAGES.length, timing: TURN });
  const { page, lastPage, goTo } = pager;
  const { title1, title2 } = WELCOME_PAGES[page]!;
  // The title comes in two parts, which are joined here so that the heading is one phrase.
  useScreenHeading(`${t(title1)} ${t(title2)}`);
  // With no videos the still pictures remain, the current dot is full, and no page turns until the
  // user acts.
  const videos = useStandsStill() ? [] : ONBOARDING_VIDEO_URLS;
  // One value serves all videos. The current page's video sets it to 0 when its turn comes and
  // then writes its share played, while the pagination reads it for the current dot. Neither needs
  // a render of this screen for that.
  const progress = useSharedValue(0);

  // A ref changes at once, where state would wait for the next render and let a second quick tap
  // through.
  const isOver = useRef(false);
  function finish(outcome: 'completed' | 'skipped') {
    if (isOver.current) return;
    isOver.current = true;
    // The page counts from 0 and the total from 1, so finishing the last of three pages reports
    // step 2 of 3.
    trackEvent(AnalyticsEvent.OnboardingFinished, { flow: 'welcome', outcome, step: page, steps_total: lastPage + 1 });
    onComplete();
  }
  const skip = () => finish('skipped');
  const next = () => (page < lastPage ? goTo(page + 1) : finish('completed'));

  useHardwareBack(() => {
    // The answer of onBack is passed on as it is, so a press that led nowhere is not claimed. On
    // later pages the press is used up by going one page back.
    if (page === 0) return onBack();
    goTo(page - 1);
    return true;
  });

  // The layer of pictures takes no touches, so swipes reach the view that carries the pan gesture.
  // Videos come after the pictures and cover them once they have a frame. URLs and pages are
  // matched by their order alone, so the two lists must be kept in step. The last video goes on
  // looping and reporting; the upper limit on the page then keeps it where it is.
  return (
    <GestureDetector gesture={pager.pan} touchAction="pan-y">
      <View collapsable={false} style={[styles.screen, { paddingTop: top }]} testID="onboarding-screen">
        <StatusBar style="light" />
        <View aria-hidden pointerEvents="none" style={StyleSheet.absoluteFill}>
          <HeroPictures page={page} />
          {videos.map((url, index) => (
            <HeroVideo
              key={url}
              url={url}
              isCurrent={index === page}
              progress={progress}
              onPlayed={() => goTo(Math.min(page + 1, lastPage))}
              testID={`welcome-video-${index + 1}`}
            />
          ))}
        </View>
        <GradientScrim colors={SCRIM} style={[styles.scrim, { height: top + SCRIM_BELOW_STATUS_BAR }]} />
        <OnboardingTray
          page={page}
          pagination={
            <OnboardingPagination
              total={lastPage + 1}
              current={page}
              progress={videos.length > 0 ? progress : undefined}
            />
          }
          footer={<WelcomeButtons isFirstPage={page === 0} onSkip={skip} onNext={next} />}
          testID="onboarding-tray"
        >
          <TextPager
            pager={pager}
            renderPage={(index) => (
              <WelcomeText page={index}>
                {index === 0 && <SkipChip label={t('onboarding.skip')} onPress={skip} testID="welcome-skip-chip" />}
              </WelcomeText>
            )}
          />
        </OnboardingTray>
      </View>
    </GestureDetector>
  );
}

const styles = StyleSheet.create({
  screen: { ...CLIPPED, flex: 1, justifyContent: 'flex-end', backgroundColor: '#111110' },
  scrim: { position: 'absolute', top: 0, left: 0, right: 0 },
});
