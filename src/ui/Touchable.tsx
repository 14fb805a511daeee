import { type ReactNode, type Ref, useId, useImperativeHandle, useLayoutEffect, useRef } from 'react';
import {
  Platform,
  Pressable,
  StyleSheet,
  View,
  type GestureResponderEvent,
  type Insets,
  type PressableProps,
  type StyleProp,
  type ViewStyle,
} from 'react-native';

import { isByFinger, isQuickTap, onTouchBegin } from '../platform/watchTouches';
import { useSeenSince } from './InSight';
import { onKeys } from './onKeys';
import { useTouchInArea } from './RestingArea';
import { doesMoreThanLead, type PressEffect, taps } from './taps';

export interface TouchableProps extends Omit<PressableProps, 'style' | 'children' | 'hitSlop' | 'onPress'> {
  ref?: Ref<View>;
  children?: ReactNode;
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
  /** Opacity while pressed; 1 for a control that answers in another way. */
  pressedOpacity?: number;
  /** What a press does, by which a quick finger is answered or not. A button `leads` unless it says otherwise. */
  effect?: PressEffect;
  /** How far outside its edges a touch still counts. */
  hitSlop?: Insets;
}

const EFFECTS: Partial<Record<NonNullable<PressableProps['accessibilityRole']>, PressEffect>> = {
  switch: 'switches',
  checkbox: 'switches',
  // takes nothing back
  radio: 'acts',
};

/**
 * The pressable of every control: a button for screen readers and keyboard that dims at once under the finger. It does not
 * answer a finger that has aimed at something else.
 */
export function Touchable({
  accessibilityRole = 'button',
  children,
  onPress,
  style,
  pressedOpacity = 0.7,
  effect = EFFECTS[accessibilityRole] ?? 'leads',
  hitSlop,
  ref,
  ...pressable
}: TouchableProps) {
  const touch = useTouchInArea();
  const control = useId();
  const view = useRef<View>(null);
  useImperativeHandle(ref, () => view.current!, []);
  const isWatched = doesMoreThanLead(effect);
  const seenSince = useSeenSince(isWatched);
  useLayoutEffect(
    () => (isWatched ? taps.watch(control, () => view.current!.getBoundingClientRect(), seenSince) : undefined),
    [control, isWatched, seenSince],
  );
  const press =
    onPress &&
    ((event?: GestureResponderEvent) => {
      const isMeant = taps.mean(control);
      if (event && isByFinger(event) && touch.isOutdated()) return;
      if (event && isQuickTap(event) && !isMeant) return;
      if (effect === 'acts') taps.finish(control);
      onPress();
    });
  const browserProps = Platform.OS === 'web' && propsForBrowser(accessibilityRole, pressable, press);
  return (
    <Pressable
      accessibilityRole={accessibilityRole}
      hitSlop={hitSlop}
      onPress={press}
      {...onTouchBegin(() => {
        touch.begin();
        if (touch.isResting()) taps.ignore();
        else taps.reach(control, effect);
      })}
      {...pressable}
      {...browserProps}
      ref={view}
      style={({ pressed }) => [style, pressed && pressedOpacity < 1 && { opacity: pressedOpacity }]}
    >
      {Platform.OS === 'web' && hitSlop ? <HitArea {...hitSlop} /> : null}
      {children}
    </Pressable>
  );
}

/**
 * Browsers know no selected buttons and radios, only pressed and checked ones. They take the focus from a disabled
 * button: one that is busy with the user's press only ignores others. And react-native-web presses buttons alone with
 * the space bar, which people use for switches, checkboxes and radios too, and leaves links to a browser that does not
 * know them as such.
 */
function propsForBrowser(
  role: PressableProps['accessibilityRole'],
  { 'aria-selected': selected, 'aria-busy': isBusy, disabled }: Omit<PressableProps, 'style' | 'children'>,
  press: (() => void) | undefined,
) {
  return {
    'aria-selected': undefined,
    ...(role === 'button' && { 'aria-pressed': selected }),
    ...(role !== 'button' &&
      press &&
      !disabled &&
      onKeys({ ' ': () => press(), ...(role === 'link' && { Enter: () => press() }) })),
    ...(isBusy && { disabled: false, onPress: undefined }),
  };
}

/** Browsers know no hit slop; a transparent child that reaches over the edges catches the same touches. */
function HitArea({ top = 0, right = 0, bottom = 0, left = 0 }: Insets) {
  return <View style={[styles.hitArea, { top: -top, right: -right, bottom: -bottom, left: -left }]} />;
}

const styles = StyleSheet.create({
  hitArea: { position: 'absolute' },
});
