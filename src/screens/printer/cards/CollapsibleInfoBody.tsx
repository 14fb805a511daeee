import { useState, type ReactNode } from 'react';
import { StyleSheet, type LayoutChangeEvent } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';

import { useExpansion } from '../../../ui/useExpansion';

interface Props {
  expanded: boolean;
  /** Shown while the body is closed. */
  collapsed: ReactNode;
  /** Shown while it is open. */
  children: ReactNode;
}

/** Fades between a short and a long content while its height follows. */
export function CollapsibleInfoBody({ expanded, collapsed, children }: Props) {
  const progress = useExpansion(expanded);
  const [short, setShort] = useState(0);
  const [long, setLong] = useState(0);
  const isMeasured = short > 0 && long > 0;

  const body = useAnimatedStyle(() => (isMeasured ? { height: short + (long - short) * progress.get() } : {}));
  // What cannot be seen is taken out, or the keyboard would still reach it.
  const shortStyle = useAnimatedStyle(() => ({
    // In the flow until the heights are known, so that the body has one from the start. It leaves the flow here, in the
    // same frame in which the body gets its height.
    position: isMeasured ? 'absolute' : 'relative',
    opacity: isMeasured ? Math.max(0, 1 - 2 * progress.get()) : 1,
    display: isMeasured && progress.get() === 1 ? 'none' : 'flex',
  }));
  const longStyle = useAnimatedStyle(() => ({
    opacity: isMeasured ? Math.max(0, 2 * progress.get() - 1) : 0,
    display: isMeasured && progress.get() === 0 ? 'none' : 'flex',
  }));

  return (
    <Animated.View style={[styles.body, body]}>
      <Animated.View
        aria-hidden={expanded}
        importantForAccessibility={expanded ? 'no-hide-descendants' : 'auto'}
        pointerEvents={expanded ? 'none' : 'auto'}
        onLayout={heightInto(setShort)}
        style={[styles.layer, shortStyle]}
      >
        {collapsed}
      </Animated.View>
      <Animated.View
        aria-hidden={!expanded}
        importantForAccessibility={expanded ? 'auto' : 'no-hide-descendants'}
        pointerEvents={expanded ? 'auto' : 'none'}
        onLayout={heightInto(setLong)}
        style={[styles.layer, longStyle]}
      >
        {children}
      </Animated.View>
    </Animated.View>
  );
}

function heightInto(setHeight: (next: (held: number) => number) => void) {
  return ({ nativeEvent }: LayoutChangeEvent) => {
    const height = Math.round(nativeEvent.layout.height);
    // a content that is taken out reports 0
    setHeight((held) => (height > 0 && Math.abs(height - held) > 1 ? height : held));
  };
}

const styles = StyleSheet.create({
  body: { overflow: 'hidden' },
  layer: { position: 'absolute', top: 0, left: 0, right: 0 },
});
