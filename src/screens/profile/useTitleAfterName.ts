import {
  Extrapolation,
  interpolate,
  useAnimatedScrollHandler,
  useAnimatedStyle,
  useSharedValue,
} from 'react-native-reanimated';

/** Between these the name scrolls out of sight. */
const NAME_LEAVES = [24, 72];

/** The header's title shows once the user's name, which stands at the top of the page, has gone. */
export function useTitleAfterName() {
  const offset = useSharedValue(0);
  const onScroll = useAnimatedScrollHandler(({ contentOffset }) => offset.set(contentOffset.y));
  const titleStyle = useAnimatedStyle(() => ({
    opacity: interpolate(offset.get(), NAME_LEAVES, [0, 1], Extrapolation.CLAMP),
  }));
  return { titleStyle, onScroll };
}
