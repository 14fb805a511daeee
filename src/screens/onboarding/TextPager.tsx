/*
 * Lays the pages' texts in one strip and slides it behind a window that cuts off the rest. The
 * window reports its width to the pager, which gives it back as the width of each page; the pages
 * then report their heights. These are kept in the pager, so a screen can use them for its own
 * layout too.
 */
import { type ReactNode, useEffect, useRef } from 'react';
import { type LayoutChangeEvent, StyleSheet } from 'react-native';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { InertView } from '../../platform/InertView';
import { CLIPPED } from '../../ui/clipped';
import type { Pager } from './usePager';

const HEIGHT_TIMING = { duration: 320, easing: Easing.out(Easing.cubic) };

interface TextPagerProps {
  pager: Pager;
  renderPage: (page: number) => ReactNode;
}

/** The texts of all pages side by side, in a window as high as the current one. */
export function TextPager({ pager, renderPage }: TextPagerProps) {
  const { page: current, lastPage, position, pageWidth, setPageWidth, pageHeights } = pager;
  const height = pageHeights[current];
  const shownHeight = useSharedValue(0);
  const isFirstHeight = useRef(true);
  useEffect(() => {
    // A page not yet laid out has no height, and the window keeps the one it had.
    if (!height) return;
    // The first height is set at once, or the window would be seen growing from 0. Later ones are
    // animated.
    shownHeight.set(isFirstHeight.current ? height : withTiming(height, HEIGHT_TIMING));
    isFirstHeight.current = false;
  }, [height, shownHeight]);

  // Until a height is known the style is empty and the content sets the window's height.
  const windowStyle = useAnimatedStyle(() => (shownHeight.get() > 0 ? { height: shownHeight.get() } : {}));
  const stripStyle = useAnimatedStyle(
    () => ({ transform: [{ translateX: -position.get() * pageWidth }] }),
    [pageWidth],
  );

  return (
    <Animated.View
      aria-live="polite"
      onLayout={({ nativeEvent }: LayoutChangeEvent) => setPageWidth(nativeEvent.layout.width)}
      style={[CLIPPED, windowStyle]}
    >
      <Animated.View style={[styles.strip, { width: (lastPage + 1) * pageWidth }, stripStyle]}>
        {Array.from({ length: lastPage + 1 }, (_, page) => (
          <TextPage key={page} page={page} pager={pager}>
            {renderPage(page)}
          </TextPage>
        ))}
      </Animated.View>
    </Animated.View>
  );
}

interface TextPageProps {
  page: number;
  pager: Pager;
  children: ReactNode;
}

function TextPage({ page, pager, children }: TextPageProps) {
  const { page: current, position, pageWidth, setPageHeight } = pager;
  // At position 1.25 page 1 has an opacity of 0.75, page 2 has 0.25 and page 0 has none.
  const fadeStyle = useAnimatedStyle(() => ({ opacity: Math.max(0, 1 - Math.abs(position.get() - page)) }), [page]);
  return (
    <Animated.View style={[{ width: pageWidth }, fadeStyle]}>
      <InertView
        inert={page !== current}
        onLayout={({ nativeEvent }) => setPageHeight(page, nativeEvent.layout.height)}
      >
        {children}
      </InertView>
    </Animated.View>
  );
}

/**
 * Pages are aligned at the top and not stretched to the highest one.
 */
const styles = StyleSheet.create({
  strip: { flexDirection: 'row', alignItems: 'flex-start' },
});
