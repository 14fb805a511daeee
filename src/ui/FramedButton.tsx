/*
 * Draws a button as two nested boxes, a thin outer frame and a coloured body, with a label, an
 * optional icon and a spinner. Variant and `disabled` are first reduced to one look, from which
 * the fill and the colours of label, icon and spinner follow; shape sets size and rounding. The
 * content stays laid out while loading, and `Room` reserves width for other labels, so the button
 * keeps its size when either changes.
 */
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';

import { type IconGlyph, VelmarinIcon } from './Icon';
import { Spinner } from './Spinner';
import type { PressEffect } from './taps';
import type { ThemeColors } from './theme/colors';
import { useThemeColors, useThemedStyles } from './theme/themeStore';
import { cornerRadius, fontFamily } from './theme/tokens';
import { Touchable } from './Touchable';

/**
 * `brand` and `inverse` fill the body; `danger` changes just the colour of label and icon and
 * otherwise looks like `neutral`.
 */
type FramedButtonVariant = 'neutral' | 'brand' | 'inverse' | 'danger';
/**
 * Each shape is also a key of the styles below, looked up by `styles[shape]`, so a new one needs
 * an entry there.
 */
type FramedButtonShape = 'block' | 'pill' | 'compact';

interface FramedButtonProps {
  label: string;
  /** What it says at other times. It has room for each of them, so that it and its neighbours keep their places. */
  otherLabels?: readonly string[];
  variant?: FramedButtonVariant;
  shape?: FramedButtonShape;
  icon?: IconGlyph;
  iconPosition?: 'leading' | 'trailing';
  disabled?: boolean;
  /** Shows a spinner in place of the content and takes no presses. */
  loading?: boolean;
  onPress?: () => void;
  effect?: PressEffect;
  /**
   * Goes to the outer frame, after its own styles; the body inside is not reached by it.
   */
  style?: StyleProp<ViewStyle>;
  testID?: string;
}

export function FramedButton({
  label,
  otherLabels,
  variant = 'neutral',
  shape = 'block',
  icon,
  iconPosition = 'trailing',
  disabled = false,
  loading = false,
  onPress,
  effect = 'acts',
  style,
  testID,
}: FramedButtonProps) {
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  // A disabled button loses its variant, so no accent fill suggests that it can be pressed.
  // Loading blocks presses too but keeps the look, and the spinner takes its colour from the same
  // fill.
  const look = disabled ? 'neutral' : variant;
  const filled = look === 'brand' || look === 'inverse';
  const labelColour = disabled
    ? colors.s9
    : filled
      ? colors.onAccent
      : look === 'danger'
        ? colors.dangerText
        : colors.text;

  // The slot is 24 wide around a glyph of 16, as high as one line of the label. Without an icon
  // this is null and neither position renders anything.
  const glyph = icon ? (
    <View style={styles.iconSlot}>
      <VelmarinIcon name={icon} size={16} color={labelColour} />
    </View>
  ) : null;

  // Order matters in the body's styles: the shape comes after `body`, so the pill's radius
  // replaces 9, and the fills come after both.
  return (
    <Touchable
      effect={effect}
      accessibilityLabel={label}
      aria-busy={loading}
      disabled={disabled || loading}
      onPress={onPress}
      testID={testID}
      style={[styles.frame, shape === 'pill' && styles.pillFrame, style]}
    >
      <View
        style={[
          styles.body,
          styles[shape],
          look === 'brand' && styles.brand,
          look === 'inverse' && styles.inverse,
          !filled && shape === 'compact' && styles.faintBorder,
        ]}
      >
        {/* The spinner takes the place of the words, not their room: no button may move under the finger. */}
        <View style={[styles.content, shape === 'compact' && styles.compactContent, loading && styles.unseen]}>
          {iconPosition === 'leading' && glyph}
          <View style={styles.words}>
            <Text style={[styles.label, shape === 'compact' && styles.compactLabel, { color: labelColour }]}>
              {label}
            </Text>
            {otherLabels && <Room labels={otherLabels} />}
          </View>
          {iconPosition === 'trailing' && glyph}
        </View>
        {loading && (
          <Spinner size="small" color={filled ? colors.onAccent : colors.text} style={StyleSheet.absoluteFill} />
        )}
      </View>
    </Touchable>
  );
}

/** As wide as the widest of them, and not seen. */
function Room({ labels }: { labels: readonly string[] }) {
  // Each label is laid out on one line in a box of no height, so it adds width but no height to
  // the words above it. With `Pause` shown and `Resume` listed, the button is already wide enough
  // for `Resume`. The labels serve as keys and must therefore differ from each other.
  const styles = useThemedStyles(createStyles);
  return (
    <View aria-hidden importantForAccessibility="no-hide-descendants" style={styles.room}>
      {labels.map((label) => (
        <Text key={label} numberOfLines={1} style={styles.label}>
          {label}
        </Text>
      ))}
    </View>
  );
}

/**
 * Border and padding of the frame add 3 on each side, so a block button is at least 48 + 6 = 54
 * high, a pill 48 and a compact one 46. These are minimum heights: a label that wraps makes the
 * body grow.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    frame: {
      borderWidth: 1,
      borderColor: colors.border,
      backgroundColor: colors.backgroundElevated,
      padding: 2,
      borderRadius: cornerRadius.inner,
    },
    // only as wide as its words, which wrap where they are wider than the screen
    pillFrame: { maxWidth: '100%', borderRadius: cornerRadius.pill },
    body: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1,
      borderRadius: 9,
      backgroundColor: colors.s3,
      borderColor: colors.borderStrong,
    },
    block: { minHeight: 48, paddingHorizontal: 16 },
    pill: { minHeight: 42, paddingHorizontal: 12, borderRadius: cornerRadius.pill },
    compact: { minHeight: 40, paddingLeft: 8, paddingRight: 16 },
    faintBorder: { borderColor: colors.s5 },
    brand: { backgroundColor: colors.accent, borderColor: 'rgba(255,255,255,0.25)' },
    inverse: { backgroundColor: colors.text, borderColor: colors.borderStrong },
    iconSlot: { width: 24, height: 24, alignItems: 'center', justifyContent: 'center' },
    content: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
    compactContent: { gap: 4 },
    unseen: { opacity: 0 },
    words: { flexShrink: 1 },
    room: { height: 0, overflow: 'hidden', opacity: 0 },
    label: { fontFamily: fontFamily.medium, fontSize: 16, lineHeight: 24, textAlign: 'center' },
    compactLabel: { fontFamily: fontFamily.regular },
  });
