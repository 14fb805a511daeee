/*
 * Draws the sample card of the next queued job, for use inside a larger onboarding picture.
 * JobCard stacks heading, two detail rows, divider and start button, and hands the theme's
 * background colour to the two small vector drawings that lie on text-coloured shapes. It carries
 * callout badge 1 itself, so a picture that shows it continues the numbering at 2. The button is a
 * plain view and does not respond to touch.
 */
import { StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';

import { Icon, type IconGlyph, VelmarinIcon } from '../../../ui/Icon';
import type { ThemeColors } from '../../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../../ui/theme/tokens';
import { Badge, Sample } from './kit';

/** The next job in the queue, as on the printer screen. */
export function JobCard() {
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  return (
    <View style={styles.card}>
      <View style={styles.heading}>
        <View style={styles.topRow}>
          <View style={styles.queuePill}>
            <Sample style={styles.queueText}>Next in Queue</Sample>
            <QueueChevrons color={colors.background} />
          </View>
          <VelmarinIcon name={Icon.ChevronRight} size={24} color={colors.textSecondary} />
        </View>
        <View style={styles.nameRow}>
          <Badge n={1} />
          <VelmarinIcon name={Icon.Cube3d} size={18} color={colors.text} />
          <Sample numberOfLines={1} style={styles.name}>
            TurbineBladesV5_Type2
          </Sample>
        </View>
      </View>
      <DetailRow icon={Icon.Drops} label="Total Material" value="372 mL" />
      <DetailRow icon={Icon.ClockNine} label="Timelapse" value="Enabled" />
      <View style={styles.divider} />
      <View style={styles.buttonFrame}>
        <View style={styles.button}>
          <PlayTriangle color={colors.background} />
          <Sample style={styles.buttonText}>Start Job</Sample>
        </View>
      </View>
    </View>
  );
}

/**
 * Label and value each take half of the width left by the gap. The values of separate rows
 * therefore start at the same position, however long their labels are. The faint style stands
 * after the shared text style because the later colour wins.
 */
function DetailRow({ icon, label, value }: { icon: IconGlyph; label: string; value: string }) {
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  return (
    <View style={styles.detail}>
      <View style={styles.detailLabel}>
        <VelmarinIcon name={icon} size={18} color={colors.textSecondary} />
        <Sample style={[styles.detailText, styles.faint]}>{label}</Sample>
      </View>
      <Sample style={[styles.detailText, styles.detailValue]}>{value}</Sample>
    </View>
  );
}

/**
 * The corners are curves within the path itself. The shape is filled and has no stroke, so the
 * colour passed in is the whole drawing.
 */
function PlayTriangle({ color }: { color: string }) {
  return (
    <Svg width={16} height={16} viewBox="0 0 16 16">
      <Path
        d="M2.67 2.5C2.67 1.3 3.9 0.6 4.95 1.2L13.9 6.75C14.9 7.35 14.9 8.65 13.9 9.25L4.95 14.8C3.9 15.4 2.67 14.7 2.67 13.5Z"
        fill={color}
      />
    </Svg>
  );
}

/**
 * One path holds three open strokes, each 4 wide and 8 high, starting at 3.5, 10 and 16.5, a step
 * of 6.5. The fill must be switched off, because SVG would otherwise fill each open angle as a
 * black triangle.
 */
function QueueChevrons({ color }: { color: string }) {
  return (
    <Svg width={24} height={24} viewBox="0 0 24 24">
      <Path
        d="M3.5 8L7.5 12L3.5 16M10 8L14 12L10 16M16.5 8L20.5 12L16.5 16"
        fill="none"
        stroke={color}
        strokeWidth={1.5}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
    </Svg>
  );
}

/**
 * The card's gap of 16 and the heading's bottom margin of 4 add up to 20 before the first detail
 * row. The queue pill has less padding on the right, 4 against 8, since the chevron drawing brings
 * 3.5 of empty space of its own. Pill and button swap the theme's text and background colours, so
 * they stand out in either scheme. The button frame adds 2 of padding and 1 of border on each
 * side, making 54 around a button of 48.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    card: {
      gap: 16,
      padding: 16,
      overflow: 'hidden',
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: cornerRadius.xl,
      backgroundColor: colors.s3,
    },
    heading: { gap: 16, marginBottom: 4 },
    topRow: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
    queuePill: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 6,
      paddingLeft: 8,
      paddingRight: 4,
      paddingVertical: 2,
      borderRadius: cornerRadius.pill,
      backgroundColor: colors.text,
    },
    queueText: { fontFamily: fontFamily.medium, fontSize: 14, color: colors.background },
    nameRow: { flexDirection: 'row', alignItems: 'center', gap: 8 },
    name: { flex: 1, fontFamily: fontFamily.medium, fontSize: 18, lineHeight: 22, color: colors.text },
    detail: { flexDirection: 'row', alignItems: 'center', gap: 16 },
    detailLabel: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 8 },
    detailText: { fontFamily: fontFamily.regular, fontSize: 14, color: colors.text },
    detailValue: { flex: 1 },
    faint: { color: colors.textSecondary },
    divider: { height: 1, backgroundColor: colors.border },
    buttonFrame: {
      padding: 2,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: cornerRadius.inner,
      backgroundColor: colors.card,
    },
    button: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: 4,
      height: 48,
      borderWidth: 1,
      borderColor: colors.borderStrong,
      borderRadius: 9,
      backgroundColor: colors.text,
    },
    buttonText: { fontFamily: fontFamily.regular, fontSize: 14, color: colors.background },
  });
