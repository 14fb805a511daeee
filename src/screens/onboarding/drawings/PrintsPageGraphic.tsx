/*
 * Draws the list of print jobs as a still picture, with the tabs ringed as point 1 and the first
 * job's chevron marked as point 2. The page lies inside the screen frame, which clips it, while
 * the top fade, navigation pill and callout are placed on the canvas itself. Their order matters,
 * since later children cover earlier ones: the pill and callout come after the fade so that it
 * can't wash them out. The rows share one picture with the running print's card.
 */
import { Image, StyleSheet, View } from 'react-native';

import { Icon, VelmarinIcon } from '../../../ui/Icon';
import type { ThemeColors } from '../../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../../ui/theme/tokens';
import {
  Badge,
  Callout,
  Canvas,
  DASHBOARD_SCREEN,
  Dissolve,
  NavPill,
  NavSlot,
  RING_GAP,
  RING_WIDTH,
  Sample,
  SCREEN_FOOT,
  ScreenFrame,
  SpotRing,
} from './kit';
import { SampleTabs } from './SampleTabs';
import { BUILD_VIEWPORT_PICTURE } from './StatusViewportCard';

/**
 * SampleTabs marks the first label as chosen and uses the labels as React keys, so the order
 * decides what looks selected and no label may repeat.
 */
const PRINTS_TABS = ['Queue', 'History', 'Favorites'];

/** The printer's jobs: its three lists, and what a job's card opens. */
export function PrintsPageGraphic() {
  // The callout's place is worked out by hand from the styles below. The tabs start at 30 + 1 - 57
  // + 140 + 34 + 16 = 164 on the canvas and are 42 high, so y = 171 ends the line just inside
  // them. If the header's padding or the title's height changes, y must follow.
  const styles = useThemedStyles(createStyles);
  // NavPill chooses its middle button by default, so active has to be passed along with ring to
  // show the first one both chosen and ringed. The scrim's cap of 0.2 gives 1 - (1 - 0.2)² = 0.36
  // at its solid edge, so the rows still show through it.
  return (
    <Canvas>
      <ScreenFrame style={DASHBOARD_SCREEN} fade="lower" radius={SCREEN_FOOT}>
        <View style={styles.page}>
          <View style={styles.header}>
            <Sample style={styles.title}>Prints</Sample>
            <SpotRing radius={14} style={styles.tabsRing}>
              <SampleTabs labels={PRINTS_TABS} style={styles.tabs} />
            </SpotRing>
          </View>
          <View style={styles.jobs}>
            <JobRow name="AeroEngine Casing X3" position={1} annotate={2} />
            <JobRow name="Turbine_V2" position={2} />
          </View>
        </View>
        <Dissolve side="bottom" cap={0.2} style={styles.navScrim} />
      </ScreenFrame>
      <Dissolve side="top" style={styles.topFade} />
      <NavSlot>
        <NavPill ring={0} active={0} />
      </NavSlot>
      <Callout n={1} x={194} y={171} direction="up" />
    </Canvas>
  );
}

/**
 * Name, position and badge vary from row to row; the picture, time, material and volume are the
 * same in each. Numbers for annotate start at 1, because 0 would skip the badge and leave a bare 0
 * outside a Text.
 */
function JobRow({ name, position, annotate }: { name: string; position: number; annotate?: number }) {
  const { textSecondary } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  // The name takes the free width and is cut to one line, which keeps the badge and chevron at the
  // right edge however long it is.
  return (
    <View style={styles.job}>
      <View style={styles.thumbnail}>
        <Image source={BUILD_VIEWPORT_PICTURE} resizeMode="contain" fadeDuration={0} style={styles.picture} />
        <View style={styles.timePill}>
          <Sample style={styles.time}>3 h 27 min</Sample>
        </View>
      </View>
      <View style={styles.info}>
        <View style={styles.nameLine}>
          <View style={styles.position}>
            <Sample style={styles.positionNumber}>{position}</Sample>
          </View>
          <Sample numberOfLines={1} style={styles.name}>
            {name}
          </Sample>
          {annotate && <Badge n={annotate} />}
          <VelmarinIcon name={Icon.ChevronRight} size={24} color={textSecondary} />
        </View>
        <View style={styles.metaLine}>
          <Sample style={styles.meta}>Slate R5</Sample>
          <View style={styles.dot} />
          <Sample style={styles.meta}>500 mL</Sample>
        </View>
      </View>
    </View>
  );
}

/**
 * The ring's negative margin cancels its 3 of border and 3 of padding, so the tabs keep the place
 * and width they would have without it. Rows are inset evenly: 4 + 20 on the left, 20 + 4 on the
 * right.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    page: { position: 'absolute', top: -57, left: 0, right: 0 },
    header: {
      gap: 16,
      paddingTop: 140,
      paddingHorizontal: 20,
      paddingBottom: 20,
      borderBottomWidth: 1,
      borderColor: colors.s3,
    },
    title: { fontFamily: fontFamily.medium, fontSize: 28, lineHeight: 34, letterSpacing: -1.12, color: colors.text },
    tabsRing: { margin: -RING_WIDTH - RING_GAP },
    tabs: { padding: 2 },
    jobs: { gap: 8, paddingTop: 20, paddingLeft: 4, paddingRight: 20 },
    job: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 8,
      paddingVertical: 4,
      paddingLeft: 16 + 4,
      paddingRight: 4,
    },
    thumbnail: {
      width: 120,
      height: 80,
      overflow: 'hidden',
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: cornerRadius.inner,
      backgroundColor: colors.background,
    },
    picture: { position: 'absolute', left: 8, top: 8, width: 104, height: 64 },
    timePill: {
      position: 'absolute',
      right: 7,
      bottom: 7,
      paddingHorizontal: 4,
      paddingVertical: 1,
      borderWidth: 1,
      borderColor: colors.s3,
      borderRadius: cornerRadius.s,
      backgroundColor: colors.background,
    },
    time: { fontFamily: fontFamily.medium, fontSize: 12, textTransform: 'uppercase', color: colors.text },
    info: { flex: 1, gap: 2, paddingRight: 4 },
    nameLine: { flexDirection: 'row', alignItems: 'center', gap: 8 },
    position: {
      width: 18,
      height: 18,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: 4,
      backgroundColor: colors.text,
    },
    positionNumber: { fontFamily: fontFamily.bold, fontSize: 11, lineHeight: 16, color: colors.background },
    name: { flex: 1, fontFamily: fontFamily.medium, fontSize: 16, color: colors.text },
    metaLine: { flexDirection: 'row', alignItems: 'center', gap: 4 },
    meta: { fontFamily: fontFamily.regular, fontSize: 14, color: colors.textSecondary },
    dot: { width: 4, height: 4, borderRadius: 2, backgroundColor: colors.textMuted },
    navScrim: { left: 0, right: 0, bottom: 0, height: 94 },
    topFade: { top: 0, left: 0, right: 0, height: 122 },
  });
