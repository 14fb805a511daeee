import { memo, use, useEffect } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import Animated, {
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withSpring,
  withTiming,
  type WithSpringConfig,
} from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { InertView } from '../../platform/InertView';
import { mainTabBarBottomGap, useBottomBarSlide } from '../bottomBar';
import { type IconGlyph, VelmarinIcon } from '../Icon';
import { ProgressiveBlur } from '../ProgressiveBlur';
import type { ThemeColors } from '../theme/colors';
import { useThemeColors, useThemedStyles } from '../theme/themeStore';
import { cornerRadius, fontFamily } from '../theme/tokens';
import { Touchable } from '../Touchable';
import { PagerContext } from './PagerContext';

const ICON_SIZE = 24;
const TAB_WIDTH = 72;
const TAB_PADDING_V = 16;
const PILL_PADDING = 4;
const GAP = 4;

export const MAIN_TAB_BAR_PILL_H = ICON_SIZE + 2 * TAB_PADDING_V + 2 * PILL_PADDING;

/** The fade behind the pill begins this far above it. */
const FADE_ABOVE = 8;
const PRESS: WithSpringConfig = { damping: 12, stiffness: 220 };

export interface MainTab {
  key: string;
  icon: IconGlyph;
  label: string;
  /** How many things wait for the user there. A hook: a tab keeps the one that it has. */
  useCount?: () => number;
}

interface MainTabBarProps {
  tabs: readonly MainTab[];
  index: number;
  onSelect: (index: number) => void;
  /** False while another bar has its place. */
  isVisible?: boolean;
}

/** Floats at the bottom of a pager, with a tab for each pane. */
export const MainTabBar = memo(function MainTabBar({ tabs, index, onSelect, isVisible = true }: MainTabBarProps) {
  const { bottom } = useSafeAreaInsets();
  const styles = useThemedStyles(createStyles);
  const gap = mainTabBarBottomGap(bottom);

  const slide = useBottomBarSlide(isVisible);
  const opacity = useSharedValue(isVisible ? 1 : 0);
  useEffect(() => {
    opacity.set(withTiming(isVisible ? 1 : 0, { duration: isVisible ? 320 : 200, easing: Easing.ease }));
  }, [isVisible, opacity]);
  const fade = useAnimatedStyle(() => ({ opacity: opacity.get() }));

  const scale = useSharedValue(1);
  const pressed = useAnimatedStyle(() => ({ transform: [{ scale: scale.get() }] }));

  const position = use(PagerContext)?.position;
  const last = tabs.length - 1;
  const highlight = useAnimatedStyle(() => {
    const place = Math.min(Math.max(position?.get() ?? 0, 0), last);
    return { transform: [{ translateX: place * (TAB_WIDTH + GAP) }] };
  });

  return (
    <Animated.View
      aria-hidden={!isVisible}
      pointerEvents={isVisible ? 'box-none' : 'none'}
      style={[styles.bar, { height: FADE_ABOVE + MAIN_TAB_BAR_PILL_H + gap, paddingBottom: gap }, slide, fade]}
    >
      <ProgressiveBlur side="bottom" pointerEvents="none" style={StyleSheet.absoluteFill} />
      <Animated.View style={[styles.lift, pressed]}>
        <InertView inert={!isVisible} style={styles.pill}>
          <Animated.View pointerEvents="none" style={[styles.highlight, highlight]} />
          {tabs.map((tab, place) => (
            <Tab
              key={tab.key}
              tab={tab}
              isSelected={place === index}
              onPress={() => onSelect(place)}
              onPressIn={() => scale.set(withSpring(1.05, PRESS))}
              onPressOut={() => scale.set(withSpring(1, PRESS))}
              testID={`main-tab-${place}`}
            />
          ))}
        </InertView>
      </Animated.View>
    </Animated.View>
  );
});

interface TabProps {
  tab: MainTab;
  isSelected: boolean;
  onPress: () => void;
  onPressIn: () => void;
  onPressOut: () => void;
  testID: string;
}

const countNothing = () => 0;

function Tab({ tab: { icon, label, useCount = countNothing }, isSelected, ...touchable }: TabProps) {
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  const count = useCount();
  return (
    <Touchable
      {...touchable}
      accessibilityLabel={count > 0 ? `${label}, ${count}` : label}
      aria-selected={isSelected}
      pressedOpacity={1}
      style={styles.tab}
    >
      <VelmarinIcon name={icon} size={ICON_SIZE} color={colors.icon} />
      {count > 0 && (
        <View aria-hidden style={styles.badge} testID={`${touchable.testID}-badge`}>
          <Text allowFontScaling={false} style={styles.count}>
            {count > 9 ? '9+' : count}
          </Text>
        </View>
      )}
    </Touchable>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    bar: { position: 'absolute', left: 0, right: 0, bottom: 0, alignItems: 'center', justifyContent: 'flex-end' },
    lift: {
      borderRadius: cornerRadius.pill,
      boxShadow: `0 4px 16px rgba(0,0,0,${colors.scheme === 'dark' ? 0.4 : 0.12})`,
    },
    pill: {
      flexDirection: 'row',
      gap: GAP,
      padding: PILL_PADDING,
      overflow: 'hidden',
      borderRadius: cornerRadius.pill,
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: colors.separator,
      backgroundColor: colors.scheme === 'dark' ? 'rgba(26,25,24,0.85)' : 'rgba(254,253,249,0.85)',
    },
    highlight: {
      position: 'absolute',
      top: PILL_PADDING,
      bottom: PILL_PADDING,
      left: PILL_PADDING,
      width: TAB_WIDTH,
      borderRadius: cornerRadius.pill,
      borderWidth: 1,
      borderColor: colors.border,
      backgroundColor: colors.s1,
    },
    tab: { width: TAB_WIDTH, alignItems: 'center', paddingVertical: TAB_PADDING_V },
    badge: {
      position: 'absolute',
      top: TAB_PADDING_V - 6,
      right: (TAB_WIDTH - ICON_SIZE) / 2 - 8,
      minWidth: 20,
      height: 20,
      paddingHorizontal: 4,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: 10,
      backgroundColor: colors.accent,
    },
    count: { color: colors.onAccent, fontFamily: fontFamily.bold, fontSize: 10, lineHeight: 14 },
  });
