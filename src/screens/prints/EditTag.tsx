import { StyleSheet } from 'react-native';
import Animated, { Easing, interpolateColor, useAnimatedStyle } from 'react-native-reanimated';

import { EDIT_EASING } from '../../ui/bottomBar';
import { Icon, VelmarinIcon } from '../../ui/Icon';
import { withAlpha } from '../../ui/theme/colors';
import { useThemeColors } from '../../ui/theme/themeStore';
import { cornerRadius } from '../../ui/theme/tokens';
import { Touchable } from '../../ui/Touchable';
import { useFollowing } from '../../ui/useFollowing';

const SIZE = 36;
// a finger needs 44
const HIT_SLOP = { top: 4, bottom: 4, left: 4, right: 4 };

export interface EditTagProps {
  editing: boolean;
  /** There is something to edit. */
  shown: boolean;
  onPress: () => void;
  label: string;
  doneLabel: string;
}

/** Begins and ends the editing of a list: a pencil that turns into a cross. */
export function EditTag({ editing, shown, onPress, label, doneLabel }: EditTagProps) {
  const { s1, s4, s12 } = useThemeColors();
  const noFill = withAlpha(s12, 0);
  const edit = editing ? 1 : 0;
  const turn = useFollowing(edit, 320, EDIT_EASING);
  const fade = useFollowing(edit, 200, Easing.ease);
  const fill = useFollowing(edit, 220, Easing.ease);
  const presence = useFollowing(shown ? 1 : 0, shown ? 260 : 180, Easing.ease);
  const scale = useFollowing(shown ? 1 : 0.6, shown ? 420 : 260, EDIT_EASING);

  const button = useAnimatedStyle(() => ({ opacity: presence.get(), transform: [{ scale: scale.get() }] }));
  const square = useAnimatedStyle(() => ({
    backgroundColor: interpolateColor(fill.get(), [0, 1], [noFill, s12]),
    borderColor: interpolateColor(fill.get(), [0, 1], [s4, s12]),
  }));
  const pencil = useAnimatedStyle(() => ({
    opacity: 1 - fade.get(),
    transform: [{ rotate: `${-90 * turn.get()}deg` }, { scale: 1 - 0.4 * turn.get() }],
  }));
  const cross = useAnimatedStyle(() => ({
    opacity: fade.get(),
    transform: [{ rotate: `${90 * (1 - turn.get())}deg` }, { scale: 0.6 + 0.4 * turn.get() }],
  }));

  return (
    <Animated.View
      aria-hidden={!shown}
      importantForAccessibility={shown ? 'auto' : 'no-hide-descendants'}
      pointerEvents={shown ? 'auto' : 'none'}
      style={button}
    >
      <Touchable
        accessibilityLabel={editing ? doneLabel : label}
        disabled={!shown}
        hitSlop={HIT_SLOP}
        onPress={onPress}
        testID="prints-edit"
      >
        <Animated.View style={[styles.square, square]}>
          <Animated.View style={[styles.glyph, pencil]}>
            <VelmarinIcon name={Icon.Pencil} size={24} color={s12} />
          </Animated.View>
          <Animated.View style={[styles.glyph, cross]}>
            <VelmarinIcon name={Icon.Close} size={24} color={s1} />
          </Animated.View>
        </Animated.View>
      </Touchable>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  square: { width: SIZE, height: SIZE, borderWidth: 1, borderRadius: cornerRadius.m },
  glyph: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
});
