/*
 * Slides a card aside to uncover a checkbox while its list is edited, and back afterwards. The
 * editing flag becomes a target of 0 or 1 for two animated values, one for the widths and one for
 * the opacity. The checkbox lies over the row in absolute position, so only the spacer moves the
 * card. Which cards are selected is up to the caller.
 */
import { type ReactNode, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withDelay, withTiming } from 'react-native-reanimated';

import { EDIT_EASING } from '../ui/bottomBar';
import { Checkbox } from '../ui/Checkbox';
import { InSight } from '../ui/InSight';
import { POINTER_ONLY } from '../ui/pointerOnly';
import { Touchable } from '../ui/Touchable';

const GUTTER_OPEN = 32;
const GUTTER_REST = 16;
const OPEN = { duration: 320, easing: EDIT_EASING };
const SHOWN = { duration: 240, easing: Easing.ease };
/**
 * On opening, 80 ms of delay and 240 ms of fading end together with the 320 ms slide. On closing
 * there is no delay, so the checkbox has faded before the card is back.
 */
const SHOWN_DELAY_MS = 80;

export interface PrintCardSelection {
  /** The list is being edited: the card is chosen instead of opened. */
  editing: boolean;
  selected: boolean;
  /** The card cannot be chosen. */
  disabled: boolean;
  onToggle: () => void;
}

/** Makes room for a checkbox beside the card while the list is edited. */
export function SelectionGutter({ selection, children }: { selection: PrintCardSelection; children: ReactNode }) {
  const { editing, selected, disabled, onToggle } = selection;
  const target = editing ? 1 : 0;
  // Both values start at the target, so a card that mounts while the list is already being edited
  // stands open at once instead of sliding.
  const open = useSharedValue(target);
  const shown = useSharedValue(target);
  useEffect(() => {
    open.set(withTiming(target, OPEN));
    shown.set(withDelay(target === 1 ? SHOWN_DELAY_MS : 0, withTiming(target, SHOWN)));
  }, [open, shown, target]);
  const spacer = useAnimatedStyle(() => ({ width: open.get() * GUTTER_OPEN }));
  // The slot is always GUTTER_REST wider than the spacer: halfway through, the spacer measures 16
  // and the slot 32. At rest it keeps a width of 16, but is transparent and lets touches through.
  const slot = useAnimatedStyle(() => ({ width: GUTTER_REST + open.get() * GUTTER_OPEN, opacity: shown.get() }));

  return (
    <View style={styles.row}>
      <Animated.View style={spacer} />
      <View style={styles.card}>{children}</View>
      <Animated.View aria-hidden pointerEvents={editing ? 'auto' : 'none'} style={[styles.slot, slot]}>
        <InSight isShown={editing}>
          <Touchable
            {...POINTER_ONLY}
            effect="switches"
            disabled={!editing || disabled}
            onPress={onToggle}
            style={styles.check}
          >
            <Checkbox checked={selected} disabled={disabled} />
          </Touchable>
        </InSight>
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row' },
  card: { flex: 1, minWidth: 0 },
  slot: { position: 'absolute', top: 8, left: 4, height: 88, overflow: 'hidden' },
  check: { flex: 1, alignItems: 'center', justifyContent: 'center' },
});
