import { type ReactNode, type Ref, useImperativeHandle, useRef, useState } from 'react';
import {
  Pressable,
  type StyleProp,
  StyleSheet,
  TextInput,
  type TextInputProps,
  View,
  type ViewStyle,
} from 'react-native';

import { LINE_MAX_FONT_SCALE } from './largeFont';
import type { ThemeColors } from './theme/colors';
import { useThemeColors, useThemedStyles } from './theme/themeStore';
import { cornerRadius, fontFamily } from './theme/tokens';
import { Touchable } from './Touchable';

const SIDE_SPACING = 12;

export interface TextInputFieldProps extends Omit<TextInputProps, 'style'> {
  /** Reaches the text input itself. */
  ref?: Ref<TextInput>;
  error?: boolean;
  leftIcon?: ReactNode;
  rightIcon?: ReactNode;
  /** Makes the right icon a button. */
  onRightIconPress?: () => void;
  rightIconAccessibilityLabel?: string;
  containerStyle?: StyleProp<ViewStyle>;
}

export function TextInputField({
  ref,
  value,
  error = false,
  leftIcon,
  rightIcon,
  onRightIconPress,
  rightIconAccessibilityLabel,
  containerStyle,
  onFocus,
  onBlur,
  ...inputProps
}: TextInputFieldProps) {
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  const input = useRef<TextInput>(null);
  useImperativeHandle(ref, () => input.current!);
  const [isFocused, setIsFocused] = useState(false);
  const isActive = isFocused || Boolean(value);

  return (
    <Pressable
      accessible={false}
      tabIndex={-1}
      onPress={() => input.current?.focus()}
      style={[styles.box, isActive && styles.activeBox, error && styles.errorBox, containerStyle]}
    >
      {leftIcon}
      <TextInput
        accessibilityLabel={inputProps.placeholder}
        placeholderTextColor={colors.textMuted}
        selectionColor={colors.accent}
        cursorColor={colors.accent}
        {...inputProps}
        ref={input}
        value={value}
        maxFontSizeMultiplier={LINE_MAX_FONT_SCALE}
        style={styles.input}
        onFocus={(event) => {
          setIsFocused(true);
          onFocus?.(event);
        }}
        onBlur={(event) => {
          setIsFocused(false);
          onBlur?.(event);
        }}
      />
      {rightIcon && onRightIconPress ? (
        <Touchable
          accessibilityLabel={rightIconAccessibilityLabel}
          hitSlop={{ top: 10, right: 10, bottom: 10, left: 10 }}
          onPress={onRightIconPress}
          style={styles.iconSlot}
        >
          {rightIcon}
        </Touchable>
      ) : null}
      {rightIcon && !onRightIconPress ? <View style={styles.iconSlot}>{rightIcon}</View> : null}
    </Pressable>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    box: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 8,
      height: 48,
      backgroundColor: colors.card,
      borderRadius: cornerRadius.m,
      borderWidth: 1,
      borderColor: colors.s5,
      // Gives way to a thicker border, so that the text stays where it is.
      paddingHorizontal: SIDE_SPACING - 1,
    },
    activeBox: { borderWidth: 2, borderColor: `${colors.accent}80`, paddingHorizontal: SIDE_SPACING - 2 },
    errorBox: { borderWidth: 2, borderColor: colors.danger, paddingHorizontal: SIDE_SPACING - 2 },
    input: {
      flex: 1,
      minWidth: 0,
      alignSelf: 'stretch',
      padding: 0,
      // A browser draws its own style of outline at any width.
      outlineStyle: 'solid',
      outlineWidth: 0,
      color: colors.text,
      fontFamily: fontFamily.regular,
      fontSize: 16,
    },
    iconSlot: { width: 24, height: 24, alignItems: 'center', justifyContent: 'center' },
  });
