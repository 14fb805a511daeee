/*
 * Draws a still picture of the profile's settings list with one support row ringed. Row builds
 * each line, and its flags decide whether it gets a separator, a badge and a ring. The ringed
 * group keeps full strength, while the groups above and below are dimmed and lose their outer
 * edges, so the list seems to run on. Two fades on the canvas finish that effect.
 */
import { StyleSheet, View } from 'react-native';

import { Icon, VelmarinIcon } from '../../../ui/Icon';
import type { ThemeColors } from '../../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../../ui/theme/themeStore';
import { cornerRadius, fontFamily, sharedStyles, spacing } from '../../../ui/theme/tokens';
import { Badge, Canvas, DIM_OPACITY, Dissolve, RING_GAP, RING_WIDTH, Sample, ScreenFrame } from './kit';

/** The profile's support rows, where the guide is found again. */
export function NeedGuidanceGraphic() {
  const styles = useThemedStyles(createStyles);
  // The empty radius names no corners, as the frame shows the middle of a page. The storage label
  // is dimmed by a wrapper because GroupLabel takes no style of its own.
  return (
    <Canvas>
      <ScreenFrame style={styles.screen} fade="middle" radius={{}} strokeless>
        <View style={[styles.card, styles.cardAbove]}>
          <Row label="Notification settings" />
          <Row label="Printers" last />
        </View>
        <View style={styles.stack}>
          <GroupLabel title="SUPPORT" />
          <View style={styles.card}>
            <Row label="Help center" />
            <Row label="App onboarding" spotlit />
            <Row label="Send feedback" />
            <Row label="Debug logs" />
            <Row label="Rate the app" last />
          </View>
          <View style={styles.dimmed}>
            <GroupLabel title="STORAGE" />
          </View>
          <View style={[styles.card, styles.cardBelow]}>
            <Row label="Clear cache (4 MB)" />
          </View>
        </View>
      </ScreenFrame>
      <Dissolve side="top" style={styles.topFade} />
      <Dissolve side="bottom" style={styles.bottomFade} />
    </Canvas>
  );
}

function GroupLabel({ title }: { title: string }) {
  const styles = useThemedStyles(createStyles);
  return <Sample style={styles.groupLabel}>{title}</Sample>;
}

/**
 * The separator and the ring are positioned absolutely, so neither changes the row's height or
 * moves its label. The last row of a closed card leaves out the separator, which would double the
 * card's border.
 */
function Row({ label, last, spotlit }: { label: string; last?: boolean; spotlit?: boolean }) {
  const { textSecondary } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  return (
    <View style={styles.row}>
      <Sample numberOfLines={1} style={styles.label}>
        {label}
      </Sample>
      {spotlit && <Badge n={1} />}
      <VelmarinIcon name={Icon.ChevronRight} size={24} color={textSecondary} />
      {!last && <View style={styles.separator} />}
      {spotlit && <View style={styles.rowRing} />}
    </View>
  );
}

/**
 * The upper card hangs from the bottom: 566 - 445 puts its foot at 121, and the stack starts at
 * 131, which repeats the stack's gap of 10. Adding rows makes that card grow upwards. The lower
 * card has a fixed height of 120, more than its one row needs, to suggest further rows. The ring
 * reaches past the row's sides by its own width and gap, so the card must not clip its content.
 * Its top of 2 and bottom of 1 keep it within the row, clear of the neighbours.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    screen: { position: 'absolute', left: 15, top: 17, width: 360, height: 566 },
    card: { borderWidth: 1, borderColor: colors.border, borderRadius: cornerRadius.xl, backgroundColor: colors.s3 },
    cardAbove: {
      position: 'absolute',
      left: 20,
      right: 20,
      bottom: 445,
      borderTopWidth: 0,
      borderTopLeftRadius: 0,
      borderTopRightRadius: 0,
      opacity: DIM_OPACITY,
    },
    stack: { position: 'absolute', left: 20, right: 20, top: 131, gap: 10 },
    cardBelow: {
      height: 120,
      borderBottomWidth: 0,
      borderBottomLeftRadius: 0,
      borderBottomRightRadius: 0,
      opacity: DIM_OPACITY,
    },
    dimmed: { opacity: DIM_OPACITY },
    groupLabel: {
      ...sharedStyles.capsLabel,
      fontFamily: fontFamily.medium,
      letterSpacing: 0,
      paddingLeft: spacing.headerPaddingLeft,
      paddingVertical: spacing.headerPaddingY,
      color: colors.text,
    },
    row: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 50, paddingLeft: 16, paddingRight: 12 },
    label: { flex: 1, marginVertical: 15, fontFamily: fontFamily.medium, fontSize: 16, color: colors.text },
    separator: { position: 'absolute', left: 12, right: 12, bottom: 0, height: 1, backgroundColor: colors.s6 },
    rowRing: {
      position: 'absolute',
      top: 2,
      bottom: 1,
      left: -RING_WIDTH - RING_GAP,
      right: -RING_WIDTH - RING_GAP,
      borderWidth: RING_WIDTH,
      borderColor: colors.accent,
      borderRadius: 11,
    },
    topFade: { top: 0, left: 0, right: 0, height: 122 },
    bottomFade: { bottom: 0, left: 0, right: 0, height: 125 },
  });
