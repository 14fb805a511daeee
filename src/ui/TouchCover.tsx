import { StyleSheet, View } from 'react-native';

import { onTouchBegin } from '../platform/watchTouches';
import { taps } from './taps';

/** Takes every touch of its parent and answers none. Keys and screen readers reach what is below. */
export function TouchCover() {
  return <View {...onTouchBegin(taps.ignore)} style={[StyleSheet.absoluteFill, styles.cover]} />;
}

const styles = StyleSheet.create({
  // The phone leaves out a view without looks, and lets gestures through one without a background.
  cover: { backgroundColor: 'rgba(0,0,0,0.004)' },
});
