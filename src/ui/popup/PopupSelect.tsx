/*
 * Shows a list of options as radio rows in a popup and reports the one that is pressed. The opener
 * presents it through `modalRef`; a press then runs `onSelect` and closes the popup. The choice
 * itself stays with the owner, who passes it back in as `value`, so a press alone does not move
 * the radio mark.
 */
import { useImperativeHandle, useRef, type Ref } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { type IconGlyph, VelmarinIcon } from '../Icon';
import { PopupModal, type PopupHandle } from './PopupModal';
import { usePopupStyles } from './popupStyles';
import { Radio } from '../Radio';
import type { ThemeColors } from '../theme/colors';
import { useThemedStyles } from '../theme/themeStore';
import { fontFamily } from '../theme/tokens';
import { Touchable } from '../Touchable';

export interface SelectOption<Value extends string | number = string> {
  value: Value;
  label: string;
  icon?: IconGlyph;
  testID?: string;
}

interface PopupSelectProps<Value extends string | number> {
  /** The opener calls `present` on it. */
  modalRef: Ref<PopupHandle>;
  title: string;
  value: Value;
  /**
   * The values serve as React keys and so must differ from one another, also as text: the number 1
   * and the string '1' would clash.
   */
  options: readonly SelectOption<Value>[];
  onSelect: (value: Value) => void;
}

/** A popup that picks one value out of a short list. */
export function PopupSelect<Value extends string | number>({
  modalRef,
  title,
  value,
  options,
  onSelect,
}: PopupSelectProps<Value>) {
  // A ref of its own, because a row has to close the popup itself and `modalRef` may be a
  // callback, from which nothing can be read.
  const popup = useRef<PopupHandle>(null);
  const popupStyles = usePopupStyles();
  const styles = useThemedStyles(createStyles);

  // Each call looks up `popup.current` at that moment, so the handle given to the opener does not
  // hold on to an outdated one. `close` and `dismiss` do the same here.
  useImperativeHandle(modalRef, () => ({
    present: () => popup.current?.present(),
    close: () => popup.current?.close(),
    dismiss: () => popup.current?.close(),
  }));

  return (
    <PopupModal modalRef={popup} title={title}>
      <View accessibilityRole="radiogroup" aria-label={title} style={popupStyles.items}>
        {options.map((option, index) => {
          // The comparison is strict: a `value` that matches no option leaves every radio
          // unselected.
          const selected = option.value === value;
          return (
            <Touchable
              key={option.value}
              accessibilityRole="radio"
              accessibilityLabel={option.label}
              aria-checked={selected}
              aria-selected={selected}
              onPress={() => {
                // The choice is reported first, also when it is the current one. If `onSelect`
                // throws, the popup stays open.
                onSelect(option.value);
                popup.current?.close();
              }}
              style={[
                styles.option,
                index === 0 && styles.firstOption,
                index === options.length - 1 && styles.lastOption,
              ]}
              testID={option.testID}
            >
              {option.icon ? <VelmarinIcon name={option.icon} size={18} /> : null}
              <Text style={styles.label}>{option.label}</Text>
              <Radio selected={selected} />
            </Touchable>
          );
        })}
      </View>
    </PopupModal>
  );
}

/**
 * The outer corners follow the `items` box around them: its radius of 12 less 1 of border and 2 of
 * padding gives 9. A single option is both first and last and gets all four. One line of text
 * needs 24 + 16 of padding + 2 of border = 42, so `minHeight` sets the height at 44, and larger
 * text makes the row grow.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    option: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 4,
      minHeight: 44,
      paddingHorizontal: 12,
      paddingVertical: 8,
      borderRadius: 4,
      borderWidth: 1,
      borderColor: colors.s5,
      backgroundColor: colors.s3,
    },
    firstOption: { borderTopLeftRadius: 9, borderTopRightRadius: 9 },
    lastOption: { borderBottomLeftRadius: 9, borderBottomRightRadius: 9 },
    label: { flex: 1, fontFamily: fontFamily.regular, fontSize: 16, lineHeight: 24, color: colors.text },
  });
