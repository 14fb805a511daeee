import { StyleSheet, View } from 'react-native';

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
const HIT_SLOP = { top: 7, bottom: 7 };

/** The action row of an `InlineMessage`, also for cards that want the same buttons. */
export function InlineMessageActions({ type, actions }: InlineMessageActionsProps) {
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
  track: { flexDirection: 'row', gap: 1, padding: 1, borderWidth: 1, borderRadius: 12 },
  button: {
    flex: 1,
    minWidth: 0,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 12,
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
