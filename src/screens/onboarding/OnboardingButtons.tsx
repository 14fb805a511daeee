import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { useTranslation } from '../../i18n/useTranslation';
import { InertView } from '../../platform/InertView';
import { ButtonGroup } from '../../ui/ButtonGroup';
import { CLIPPED } from '../../ui/clipped';
import { FramedButton } from '../../ui/FramedButton';

const BUTTON_GAP = 2;
const MORPH = { duration: 420, easing: Easing.out(Easing.cubic) };

export function GetStartedButton({ onPress }: { onPress: () => void }) {
  const { t } = useTranslation();
  return (
    <View style={styles.row}>
      <FramedButton
        variant="brand"
        label={t('onboarding.getStarted')}
        onPress={onPress}
        style={styles.share}
        testID="get-started-button"
      />
    </View>
  );
}

export function SkipNextButtons({ onSkip, onNext }: { onSkip: () => void; onNext: () => void }) {
  const { t } = useTranslation();
  return (
    <ButtonGroup style={styles.row}>
      <FramedButton label={t('onboarding.skip')} onPress={onSkip} testID="skip-button" />
      <FramedButton variant="brand" label={t('onboarding.next')} onPress={onNext} testID="next-button" />
    </ButtonGroup>
  );
}

interface BackNextButtonsProps {
  showBack: boolean;
  onBack: () => void;
  primaryLabel: string;
  onPrimary: () => void;
}

/** The primary button takes the whole row while there is no way back, and makes room for "Back" when there is. */
export function BackNextButtons({ showBack, onBack, primaryLabel, onPrimary }: BackNextButtonsProps) {
  const { t } = useTranslation();
  const [rowWidth, setRowWidth] = useState(0);
  const halfWidth = rowWidth > 0 ? (rowWidth - BUTTON_GAP) / 2 : 0;
  const shown = useSharedValue(showBack ? 1 : 0);
  useEffect(() => shown.set(withTiming(showBack ? 1 : 0, MORPH)), [showBack, shown]);

  const slotStyle = useAnimatedStyle(
    () => ({ width: shown.get() * halfWidth, marginRight: shown.get() * BUTTON_GAP, opacity: shown.get() }),
    [halfWidth],
  );

  return (
    <View onLayout={({ nativeEvent }) => setRowWidth(nativeEvent.layout.width)} style={styles.row}>
      <Animated.View style={[CLIPPED, slotStyle]}>
        <InertView inert={!showBack} style={halfWidth > 0 && { width: halfWidth }}>
          <FramedButton label={t('appGuide.back')} onPress={onBack} testID="guide-back-button" />
        </InertView>
      </Animated.View>
      <FramedButton
        variant="inverse"
        label={primaryLabel}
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
