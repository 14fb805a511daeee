/*
 * Covers its parent with the brand's mark, pulsing, while something loads. Its opacity is the
 * product of a fade that runs once after mounting and a breath that goes on.
 */
import { useContext, useEffect } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withDelay, withTiming } from 'react-native-reanimated';

import { PrinterModelContext } from '../../../printer/model/PrinterModelProvider';
import { usePrinterEdition } from '../../../printer/choice/printerEditions';
import { TouchIconMarkView } from '../../../ui/TouchIconMarkView';
import { VanguardWordmark } from '../../../ui/VanguardWordmark';
import { useBreath } from './useBreath';

/**
 * Used twice, as delay and as length of the fade: nothing is seen for 150 ms, and full presence
 * comes at 300 ms. A loader removed after 100 ms was never visible.
 */
const PATIENCE_MS = 150;
/**
 * Ties the mark's width to size: 144 gives 86, and 96 gives about 57.
 */
const MARK_WIDTH_RATIO = 86 / 144;

/** Breathes as long as it is on the screen. What comes at once never lets it appear. */
function useConnectingPulseStyle() {
  const presence = useSharedValue(0);
  const breath = useBreath();
  useEffect(() => {
    presence.set(withDelay(PATIENCE_MS, withTiming(1, { duration: PATIENCE_MS })));
  }, [presence]);
  return useAnimatedStyle(() => ({ opacity: presence.get() * breath.get() }));
}

/** Lies over its parent while a picture is on its way. */
export function HeroConnectingLoader({ size = 144 }: { size?: number }) {
  // Without a printer model around it the serial is undefined; the wordmark is drawn only where an
  // edition is found.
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
