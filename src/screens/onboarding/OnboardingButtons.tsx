import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { Easing, useAnimatedStyle } from 'react-native-reanimated';

import { useTranslation } from '../../i18n/useTranslation';
import { InertView } from '../../platform/InertView';
import { ButtonGroup } from '../../ui/ButtonGroup';
import { CLIPPED } from '../../ui/clipped';
import { FramedButton } from '../../ui/FramedButton';
import { InSight } from '../../ui/InSight';
import { useFollowing } from '../../ui/useFollowing';

const BUTTON_GAP = 2;
const MORPH_MS = 420;
const MORPH_EASING = Easing.out(Easing.cubic);

interface WelcomeButtonsProps {
  isFirstPage: boolean;
  onSkip: () => void;
  onNext: () => void;
}

/** One button leads through all pages: it keeps the focus, and takes every tap of a quick finger. */
export function WelcomeButtons({ isFirstPage, onSkip, onNext }: WelcomeButtonsProps) {
  const { t } = useTranslation();
  return (
    <ButtonGroup style={styles.row}>
      {!isFirstPage && <FramedButton label={t('onboarding.skip')} onPress={onSkip} testID="skip-button" />}
      <FramedButton
        variant="brand"
        label={t(isFirstPage ? 'onboarding.getStarted' : 'onboarding.next')}
        effect="steps"
        onPress={onNext}
        testID={isFirstPage ? 'get-started-button' : 'next-button'}
      />
    </ButtonGroup>
  );
}

interface BackNextButtonsProps {
  showBack: boolean;
  onBack: () => void;
  isLastStep: boolean;
  /** "Next", and on the last step "Close". */
  onPrimary: () => void;
}

/** The primary button takes the whole row while there is no way back, and makes room for "Back" when there is. */
export function BackNextButtons({ showBack, onBack, isLastStep, onPrimary }: BackNextButtonsProps) {
  const { t } = useTranslation();
  const [rowWidth, setRowWidth] = useState(0);
  const halfWidth = rowWidth > 0 ? (rowWidth - BUTTON_GAP) / 2 : 0;
  const shown = useFollowing(showBack ? 1 : 0, MORPH_MS, MORPH_EASING);

  const slotStyle = useAnimatedStyle(
    () => ({ width: shown.get() * halfWidth, marginRight: shown.get() * BUTTON_GAP, opacity: shown.get() }),
    [halfWidth],
  );

  return (
    <View onLayout={({ nativeEvent }) => setRowWidth(nativeEvent.layout.width)} style={styles.row}>
      <Animated.View style={[CLIPPED, slotStyle]}>
        <InertView inert={!showBack} style={halfWidth > 0 && { width: halfWidth }}>
          {/* it comes where "Next" was, and takes none of the taps for that */}
          <InSight isShown={showBack}>
            <FramedButton label={t('appGuide.back')} effect="switches" onPress={onBack} testID="guide-back-button" />
          </InSight>
        </InertView>
      </Animated.View>
      <FramedButton
        variant="inverse"
        label={t(isLastStep ? 'appGuide.close' : 'appGuide.next')}
        effect={isLastStep ? 'acts' : 'steps'}
        onPress={onPrimary}
        style={styles.share}
        testID="guide-next-button"
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignSelf: 'stretch' },
  share: { flex: 1 },
});
