/*
 * Lays a message's actions side by side in a coloured track. `ButtonGroup` measures where its
 * buttons land and shares that through context; each `ActionButton` reads it to choose its corners
 * and its touch area, and so adapts when the row wraps.
 */
import { StyleSheet, Text } from 'react-native';

import { ButtonGroup, useGroupCorners, useIsStacked } from './ButtonGroup';
import { inlineMessageColors, type InlineMessageType } from './inlineMessageColors';
import { useThemeColors } from './theme/themeStore';
import { fontFamily } from './theme/tokens';
import { Touchable } from './Touchable';

export interface InlineMessageAction {
  label: string;
  onPress: () => void;
  disabled?: boolean;
  /**
   * Also the button's key in the list, so it must be unique among the actions; without one the
   * position is used.
   */
  testID?: string;
}

interface InlineMessageActionsProps {
  type: InlineMessageType;
  actions: readonly InlineMessageAction[];
}

// the buttons are 30 high, a finger needs 44
const HIT_SLOP = { top: 7, bottom: 7 };

/** The actions of an `InlineMessage`, also for cards that want the same buttons. */
export function InlineMessageActions({ type, actions }: InlineMessageActionsProps) {
  const { track, trackBorder } = inlineMessageColors(type, useThemeColors());
  return (
    <ButtonGroup style={[styles.track, { backgroundColor: track, borderColor: trackBorder }]}>
      {actions.map((action, index) => (
        <ActionButton key={action.testID ?? index} type={type} {...action} />
      ))}
    </ButtonGroup>
  );
}

function ActionButton({
  type,
  label,
  onPress,
  disabled = false,
  testID,
}: InlineMessageAction & { type: InlineMessageType }) {
  const { button, buttonLabel } = inlineMessageColors(type, useThemeColors());
  // These hooks read the context that `ButtonGroup` puts around each child, so they must run in
  // here and not in `InlineMessageActions`. The outer radius of 10 is the track's 12 less its
  // border and padding of 1 each, which keeps the curves parallel.
  const corners = useGroupCorners(10, 4);
  // In one row the slop brings 30 to 44. Stacked rows lie 1 apart, where the slops would overlap,
  // so there the button itself becomes 44 high.
  const isStacked = useIsStacked();
  return (
    <Touchable
      effect="acts"
      accessibilityLabel={label}
      disabled={disabled}
      hitSlop={isStacked ? undefined : HIT_SLOP}
      onPress={onPress}
      pressedOpacity={0.85}
      style={[
        styles.button,
        isStacked && styles.stacked,
        corners,
        { backgroundColor: button },
        disabled && styles.disabled,
      ]}
      testID={testID}
    >
      <Text style={[styles.label, { color: buttonLabel }]}>{label}</Text>
    </Touchable>
  );
}

/**
 * The track's gap of 1 replaces the group's own 2.
 */
const styles = StyleSheet.create({
  track: { gap: 1, padding: 1, borderWidth: 1, borderRadius: 12 },
  button: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 8,
    paddingVertical: 6,
    shadowColor: '#000',
    shadowOpacity: 0.05,
    shadowRadius: 2,
    shadowOffset: { width: 1, height: 1 },
  },
  stacked: { minHeight: 44 },
  disabled: { opacity: 0.5 },
  label: {
    fontFamily: fontFamily.medium,
    fontSize: 14,
    textAlign: 'center',
    textTransform: 'uppercase',
  },
});
