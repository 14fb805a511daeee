/*
 * Leads the user through the guide's steps, with a strip of drawings and a tray of texts that move
 * as one. Both take their place from the pager's shared position, so a turn by button, chip, swipe
 * or the system's back moves them together. Sizes go the other way: the texts and the tray's foot
 * report their heights, and what these leave of the screen decides how large a drawing is, or
 * whether there is one. The guide ends at the last step, where the primary button sends one
 * analytics event and then calls onClose.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import { Easing } from 'react-native-reanimated';

import { useTranslation } from '../../i18n/useTranslation';
import { moveFocus } from '../../platform/moveFocus';
import { AnalyticsEvent, trackEvent } from '../../telemetry/analytics';
import { CLIPPED } from '../../ui/clipped';
import { useScreenHeading } from '../../ui/page/useScreenHeading';
import { useThemeColors } from '../../ui/theme/themeStore';
import { useHardwareBack } from '../../ui/useHardwareBack';
import { GraphicStrip } from './GraphicStrip';
import { GUIDE_STEPS } from './guideSteps';
import { GuideText } from './GuideText';
import { BackNextButtons } from './OnboardingButtons';
import { OnboardingPagination } from './OnboardingPagination';
import { OnboardingTray, TRAY_BODY_EDGES } from './OnboardingTray';
import { SkipChip } from './SkipChip';
import { TextPager } from './TextPager';
import { usePager } from './usePager';

const TURN = { duration: 620, easing: Easing.bezier(0.16, 1, 0.3, 1) };
/** Below this height nobody could read a drawing. */
const MIN_GRAPHIC_HEIGHT = 160;
/** A phone held sideways is no higher, and has room for a drawing only beside the text. */
const MAX_SIDEWAYS_HEIGHT = 500;

interface AppOnboardingGuideProps {
  /** The user has closed the guide at its last step. */
  onClose: () => void;
  /** The system back button at the first step. */
  onBackFromStart?: () => void;
}

/** Where everything is, in eight steps with drawings of the app's screens. It fills its parent. */
export function AppOnboardingGuide({ onClose, onBackFromStart }: AppOnboardingGuideProps) {
  const { t } = useTranslation();
  const { background } = useThemeColors();
  const pager = usePager({ pageCount: GUIDE_STEPS.length, timing: TURN, stopsAtEnds: true });
  const { page: step, lastPage: lastStep, goTo, position, pageHeights } = pager;
  // Width and height stay 0 until the first layout, and so does the height of the foot below.
  // Until then the drawing's cell has no height and nothing is drawn.
  const [size, setSize] = useState({ width: 0, height: 0 });
  const [footHeight, setFootHeight] = useState(0);

  // The drawings have the room that the longest text leaves, so that they keep their size from step to step.
  const heights = Object.values(pageHeights);
  // The heights are keyed by page, so their count matches only once each step's text has been laid
  // out. Without this test the drawings would start at the size that the first few texts allow and
  // jump as longer ones report.
  const isMeasured = size.height > 0 && footHeight > 0 && heights.length === GUIDE_STEPS.length;
  // With a screen 800 high, a foot of 150, tray edges of 50 and a longest text of 200, 400 is left
  // for the drawing. On a screen 550 high the same sum gives 150, which is under
  // MIN_GRAPHIC_HEIGHT, so the step shows its text alone.
  const heightAbove = isMeasured ? size.height - footHeight - TRAY_BODY_EDGES - Math.max(...heights) : 0;
  // A window of 844 by 390 counts as sideways and gets cells of 422 by 390. One of 1180 by 820 is
  // also wider than high, but too high for this, and keeps its drawings above the text.
  const isSideways = size.width > size.height && size.height <= MAX_SIDEWAYS_HEIGHT;
  const cellWidth = isSideways ? size.width / 2 : size.width;
  const cellHeight = isSideways ? size.height : heightAbove;

  useScreenHeading(t(GUIDE_STEPS[step]!.titleKey));
  const root = useRef<View>(null);
  // Runs once, after the first render, so focus enters the guide when it opens and is not pulled
  // back at each step. What moveFocus returns becomes the effect's cleanup.
  useEffect(() => (root.current ? moveFocus(root.current) : undefined), []);

  // The step at which the chip was pressed, or null if it never was. It is a ref because nothing
  // on screen depends on it; only the closing event reads it.
  const skippedAt = useRef<number | null>(null);
  function skip() {
    skippedAt.current = step;
    goTo(lastStep);
  }

  // Set at the first close, so that a second tap before the guide has gone neither reports nor
  // closes again.
  const isOver = useRef(false);
  function next() {
    if (step < lastStep) {
      goTo(step + 1);
    } else if (!isOver.current) {
      isOver.current = true;
      // Steps count from 0 here. A user who skips at step 2 and then closes is reported as
      // 'skipped' with step 2, not with the last step, where the guide was in fact closed.
      trackEvent(AnalyticsEvent.OnboardingFinished, {
        flow: 'guide',
        outcome: skippedAt.current === null ? 'completed' : 'skipped',
        step: skippedAt.current ?? step,
        steps_total: GUIDE_STEPS.length,
      });
      onClose();
    }
  }

  useHardwareBack(() => {
    // This also leads back from the last step, where the "Back" button is hidden.
    if (step > 0) goTo(step - 1);
    else onBackFromStart?.();
    return true; // never for what lies under the guide
  });

  return (
    <GestureDetector gesture={pager.pan} touchAction="pan-y">
      <View
        ref={root}
        collapsable={false}
        onLayout={({ nativeEvent }) => setSize(nativeEvent.layout)}
        style={[styles.screen, { backgroundColor: background }]}
        testID="app-onboarding-screen"
      >
        {cellHeight >= MIN_GRAPHIC_HEIGHT && (
          <View style={[styles.graphics, { width: cellWidth }]}>
            <GraphicStrip cellWidth={cellWidth} cellHeight={cellHeight} position={position} />
          </View>
        )}
        <OnboardingTray
          isBeside={isSideways}
          page={step}
          onFootHeight={setFootHeight}
          pagination={<OnboardingPagination total={GUIDE_STEPS.length} current={step} />}
          footer={
            <BackNextButtons
              showBack={step > 0 && step < lastStep}
              onBack={() => goTo(step - 1)}
              isLastStep={step === lastStep}
              onPrimary={next}
            />
          }
          testID="guide-tray"
        >
          <TextPager
            pager={pager}
            renderPage={(index) => (
              <GuideText step={index}>
                {index < lastStep && <SkipChip label={t('appGuide.skip')} onPress={skip} testID="guide-skip-chip" />}
              </GuideText>
            )}
          />
        </OnboardingTray>
      </View>
    </GestureDetector>
  );
}

const styles = StyleSheet.create({
  screen: { ...StyleSheet.absoluteFill, ...CLIPPED, justifyContent: 'flex-end' },
  graphics: { ...CLIPPED, position: 'absolute', top: 0, left: 0 },
});
