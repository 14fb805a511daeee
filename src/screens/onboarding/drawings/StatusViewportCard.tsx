/*
 * Draws the card of a running print from fixed samples: tabs and times at the top, the build
 * picture with its progress row in the middle, and counters with layer figures at the foot. Only
 * the percentage is shared, between the chip's text and the bar's width; the other figures are
 * separate literals. Time and Counter each pair a value with its caption.
 */
import { Image, StyleSheet, View } from 'react-native';

import { Icon, VelmarinIcon } from '../../../ui/Icon';
import type { ThemeColors } from '../../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../../ui/theme/tokens';
import { Sample } from './kit';
import { SampleTabs, VIEWPORT_TABS } from './SampleTabs';

/**
 * Metro resolves the path while bundling, so it must stay a literal, and the result is a numeric
 * asset id, hence the cast. The prints page uses it for its thumbnails too.
 */
export const BUILD_VIEWPORT_PICTURE = require('../../../../assets/onboarding/build-viewport.png') as number;
/**
 * Feeds both the chip's label and the fill's width, so the text and the bar can't drift apart.
 */
const PERCENT = 48;

/** The card of a running print, as on the printer screen. It fills its box. */
export function StatusViewportCard() {
  // The card takes its height from its parent. Its content needs 82 for the header, 178 for the
  // build, 62 for the footer and 2 for borders, 324 in all; a shorter box cuts off the rest.
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  // The layer chip is caught in mid-turn: 56 stands still while its last digit rolls from 6 to 7.
  // The picture's fadeDuration of 0 stops Android from fading it in after the rest of the drawing.
  return (
    <View style={styles.card}>
      <View style={styles.header}>
        <SampleTabs labels={VIEWPORT_TABS} style={styles.tabs} />
        <View style={styles.times}>
          <Time label="Started at" value="6:24 AM" />
          <Time label="Expected" value="9:12 PM" />
        </View>
      </View>
      <View style={styles.build}>
        <Image source={BUILD_VIEWPORT_PICTURE} resizeMode="contain" fadeDuration={0} style={styles.picture} />
        <View style={styles.progress}>
          <View style={[styles.chip, styles.percentChip]}>
            <Sample style={styles.strong}>{PERCENT}%</Sample>
          </View>
          <View style={styles.track}>
            <View style={styles.fill} />
          </View>
          <View style={[styles.chip, styles.layerChip]}>
            <Sample style={styles.strong}>56</Sample>
            <View style={styles.roll}>
              <Sample style={[styles.digit, styles.lastDigit]}>6</Sample>
              <Sample style={styles.digit}>7</Sample>
            </View>
          </View>
        </View>
      </View>
      <View style={styles.footer}>
        <Counter value="2" unit="hr" />
        <Counter value="35" unit="min" />
        <View style={styles.layers}>
          <View style={styles.thickness}>
            <VelmarinIcon name={Icon.Layers} size={16} color={colors.textSecondary} />
            <Sample style={styles.faint}>0.1 mm</Sample>
          </View>
          <Sample style={styles.strong}>566/1,488</Sample>
        </View>
      </View>
    </View>
  );
}

function Time({ label, value }: { label: string; value: string }) {
  const styles = useThemedStyles(createStyles);
  return (
    <View style={styles.time}>
      <Sample style={styles.faint}>{label}</Sample>
      <Sample style={styles.strong}>{value}</Sample>
    </View>
  );
}

/**
 * Number and unit are aligned at their bottoms, and the unit's small bottom margin lifts it
 * towards the foot of the much larger digits.
 */
function Counter({ value, unit }: { value: string; unit: string }) {
  const styles = useThemedStyles(createStyles);
  return (
    <View style={styles.counter}>
      <Sample style={styles.count}>{value}</Sample>
      <Sample style={styles.unit}>{unit}</Sample>
    </View>
  );
}

/**
 * The roll is 18 high but holds 18 - 4 + 18 = 32, aligned to its end, so the 7 fits exactly and
 * the 6 sticks out 14 above, where the chip's hidden overflow trims it. The fill starts at -1
 * because absolute children are placed inside the track's border, which it has to cover. A counter
 * is 38 + 6 + 2 = 46 high, just what the footer's 62 leaves after its padding of 16.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    card: {
      flex: 1,
      overflow: 'hidden',
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: cornerRadius.xl,
      backgroundColor: colors.background,
    },
    header: { gap: 8, paddingTop: 16 },
    tabs: { marginHorizontal: 16 },
    times: { flexDirection: 'row', justifyContent: 'space-between', paddingHorizontal: 20 },
    time: { flexDirection: 'row', gap: 4 },
    faint: { fontFamily: fontFamily.regular, fontSize: 14, lineHeight: 18, color: colors.textSecondary },
    strong: { fontFamily: fontFamily.medium, fontSize: 14, lineHeight: 18, color: colors.text },
    build: { alignItems: 'center', gap: 6, paddingHorizontal: 16, paddingVertical: 8 },
    picture: { width: '100%', height: 130 },
    progress: { alignSelf: 'stretch', flexDirection: 'row', alignItems: 'center', gap: 2, height: 26 },
    chip: {
      height: 26,
      flexDirection: 'row',
      alignItems: 'center',
      borderWidth: 1,
      borderColor: colors.s5,
      borderRadius: cornerRadius.m,
      backgroundColor: colors.background,
    },
    percentChip: { paddingHorizontal: 6 },
    layerChip: { overflow: 'hidden', paddingHorizontal: 8 },
    roll: { height: 18, justifyContent: 'flex-end' },
    digit: { fontFamily: fontFamily.medium, fontSize: 14, lineHeight: 18, color: colors.text },
    lastDigit: { marginBottom: -4, color: colors.textSecondary, opacity: 0.6 },
    track: {
      flex: 1,
      height: 8,
      borderWidth: 1,
      borderColor: colors.s8,
      borderRadius: 10,
      backgroundColor: colors.s7,
    },
    fill: {
      position: 'absolute',
      top: -1,
      left: -1,
      width: `${PERCENT}%`,
      height: 8,
      borderRadius: cornerRadius.m,
      backgroundColor: colors.accent,
    },
    footer: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 8,
      height: 62,
      paddingHorizontal: 16,
      paddingBottom: 16,
    },
    counter: {
      flexDirection: 'row',
      alignItems: 'flex-end',
      gap: 8,
      paddingHorizontal: 8,
      paddingVertical: 3,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: cornerRadius.m,
      backgroundColor: colors.s3,
    },
    count: { fontFamily: fontFamily.display, fontSize: 32, lineHeight: 38, color: colors.text },
    unit: { marginBottom: 3, fontFamily: fontFamily.regular, fontSize: 12, color: colors.textSecondary },
    layers: { flex: 1, height: 46, alignItems: 'flex-end', justifyContent: 'center', gap: 4 },
    thickness: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  });
