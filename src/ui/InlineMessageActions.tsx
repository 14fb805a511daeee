import { StyleSheet, useWindowDimensions, View } from 'react-native';

import { FittedText } from './FittedText';
import { inlineMessageColors, type InlineMessageType } from './inlineMessageColors';
import { useThemeColors } from './theme/themeStore';
import { fontFamily } from './theme/tokens';
import { Touchable } from './Touchable';

export interface InlineMessageAction {
  label: string;
  onPress: () => void;
  disabled?: boolean;
  testID?: string;
}

export interface InlineMessageActionsProps {
  type: InlineMessageType;
  actions: readonly InlineMessageAction[];
}

// the buttons are 30 high, a finger needs 44
const REACH = 7;
const HIT_SLOP = { top: REACH, bottom: REACH };

/** What the frames and margins around three buttons take from the width of the screen. */
const BESIDE_THREE_LABELS = 96;
const CAPITAL_WIDTH = 9.5;
const ASIAN_CHARACTER_WIDTH = 14;

/** The actions of an `InlineMessage`, also for cards that want the same buttons. */
export function InlineMessageActions({ type, actions }: InlineMessageActionsProps) {
  const { width } = useWindowDimensions();
  return (
    <View style={styles.rows}>
      {rowsOf(actions, (width - BESIDE_THREE_LABELS) / 3).map((row, index) => (
        <ActionRow key={index} type={type} actions={row} />
      ))}
    </View>
  );
}

/** One row, or pairs where a label would be cut: nobody should have to guess what a button does. */
function rowsOf(actions: readonly InlineMessageAction[], third: number): (readonly InlineMessageAction[])[] {
  if (actions.length < 3) return [actions];
  if (actions.length === 3 && actions.every(({ label }) => widthOf(label) <= third)) return [actions];
  return actions.flatMap((_, index) => (index % 2 === 0 ? [actions.slice(index, index + 2)] : []));
}

function widthOf(label: string): number {
  return [...label].reduce((sum, letter) => sum + (letter > '\u2fff' ? ASIAN_CHARACTER_WIDTH : CAPITAL_WIDTH), 0);
}

function ActionRow({ type, actions }: InlineMessageActionsProps) {
  const { track, trackBorder, button, buttonLabel } = inlineMessageColors(type, useThemeColors());
  return (
    <View style={[styles.track, { backgroundColor: track, borderColor: trackBorder }]}>
      {actions.map(({ label, onPress, disabled = false, testID }, index) => (
        <Touchable
          key={testID ?? index}
          accessibilityLabel={label}
          disabled={disabled}
          hitSlop={HIT_SLOP}
          onPress={onPress}
          pressedOpacity={0.85}
          style={[
            styles.button,
            { backgroundColor: button },
            index === 0 && styles.first,
            index === actions.length - 1 && styles.last,
            disabled && styles.disabled,
          ]}
          testID={testID}
        >
          <FittedText style={[styles.label, { color: buttonLabel }]}>{label}</FittedText>
        </Touchable>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  // the reach of one row ends where that of the next begins
  rows: { gap: 2 * REACH },
  track: { flexDirection: 'row', gap: 1, padding: 1, borderWidth: 1, borderRadius: 12 },
  button: {
    flex: 1,
    minWidth: 0,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 4,
    paddingVertical: 6,
    borderRadius: 4,
    shadowColor: '#000',
    shadowOpacity: 0.05,
    shadowRadius: 2,
    shadowOffset: { width: 1, height: 1 },
  },
  first: { borderTopLeftRadius: 10, borderBottomLeftRadius: 10 },
  last: { borderTopRightRadius: 10, borderBottomRightRadius: 10 },
  disabled: { opacity: 0.5 },
  label: {
    maxWidth: '100%',
    fontFamily: fontFamily.medium,
    fontSize: 14,
    textAlign: 'center',
    textTransform: 'uppercase',
  },
});
