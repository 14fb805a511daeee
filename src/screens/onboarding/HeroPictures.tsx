import { useEffect } from 'react';
import { Image, StyleSheet } from 'react-native';
import Animated, { Easing, ReduceMotion, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { WELCOME_PAGES } from './welcomePages';

/** A fade is no motion: it stays when the system asks for less of that. */
export const CROSS_FADE = { duration: 400, easing: Easing.inOut(Easing.ease), reduceMotion: ReduceMotion.Never };

/** The still pictures of all pages. They follow the page also behind the videos, of which any may fail. */
export function HeroPictures({ page: current }: { page: number }) {
  return WELCOME_PAGES.map(({ picture }, page) => (
    <HeroPicture key={page} picture={picture} isCurrent={page === current} />
  ));
}

function HeroPicture({ picture, isCurrent }: { picture: number; isCurrent: boolean }) {
  const opacity = useSharedValue(isCurrent ? 1 : 0);
  useEffect(() => opacity.set(withTiming(isCurrent ? 1 : 0, CROSS_FADE)), [isCurrent, opacity]);
  const fadeStyle = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  return (
    <Animated.View style={[StyleSheet.absoluteFill, fadeStyle]}>
      <Image source={picture} resizeMode="cover" fadeDuration={0} style={styles.picture} />
    </Animated.View>
  );
}

const styles = StyleSheet.create({ picture: { width: '100%', height: '100%' } });
