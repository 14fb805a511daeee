import { use, useContext, useEffect } from 'react';
import { StyleSheet } from 'react-native';
import Animated, {
  cancelAnimation,
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withRepeat,
  withTiming,
} from 'react-native-reanimated';

import { PrinterModelContext } from '../../../printer/model/PrinterModelProvider';
import { usePrinterEdition } from '../../../printer/choice/printerEditions';
import { IsSeen } from '../../../ui/IsSeen';
import { TouchIconMarkView } from '../../../ui/TouchIconMarkView';
import { VanguardWordmark } from '../../../ui/VanguardWordmark';

const DIM = 0.25;
const BREATH = { duration: 650, easing: Easing.inOut(Easing.ease) };
const PATIENCE_MS = 150;
const MARK_WIDTH_RATIO = 86 / 144;

/** Breathes as long as it is on the screen. What comes at once never lets it appear. */
function useConnectingPulseStyle() {
  const presence = useSharedValue(0);
  const breath = useSharedValue(1);
  const isSeen = use(IsSeen);
  useEffect(() => {
    presence.set(withDelay(PATIENCE_MS, withTiming(1, { duration: PATIENCE_MS })));
  }, [presence]);
  useEffect(() => {
    if (!isSeen) return undefined;
    breath.set(withRepeat(withTiming(DIM, BREATH), -1, true));
    return () => cancelAnimation(breath);
  }, [breath, isSeen]);
  return useAnimatedStyle(() => ({ opacity: presence.get() * breath.get() }));
}

/** Lies over its parent while a picture is on its way. */
export function HeroConnectingLoader({ size = 144 }: { size?: number }) {
  const edition = usePrinterEdition(useContext(PrinterModelContext)?.serial);
  const breath = useConnectingPulseStyle();
  return (
    <Animated.View pointerEvents="none" style={[styles.layer, breath]} testID="hero-loader">
      <TouchIconMarkView width={size * MARK_WIDTH_RATIO} />
      {edition && <VanguardWordmark size={16} />}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', gap: 10 },
});
