/*
 * Draws a still picture of the printer screen with its header pill ringed. The dimmed card lies
 * inside the frame, while the pill is placed directly on the canvas, so the frame's fade and the
 * scrim do not touch it. Both parts are built from sample texts, and the pill's state is fixed as
 * ready. The callouts have canvas coordinates of their own and do not follow the pill when it
 * moves.
 */
import { Image, StyleSheet, View } from 'react-native';

import { PrinterAvatar } from '../../../printer/PrinterAvatar';
import { Icon, VelmarinIcon } from '../../../ui/Icon';
import { StatusDot } from '../../../ui/StatusDot';
import type { ThemeColors } from '../../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../../ui/theme/tokens';
import { Callout, Canvas, DIM_OPACITY, Dissolve, Sample, SCREEN_RADIUS, ScreenFrame, SpotRing } from './kit';
import { SampleTabs, VIEWPORT_TABS } from './SampleTabs';
import { BUILD_VIEWPORT_PICTURE } from './StatusViewportCard';

/**
 * Names the upper corners alone, since the foot of the screen dissolves and shows no corners. As a
 * module constant it is the same object on each render.
 */
const SCREEN_HEAD = { topLeft: SCREEN_RADIUS, topRight: SCREEN_RADIUS };

/** The header with the chosen printer and its two buttons. */
export function HeaderBarGraphic() {
  const styles = useThemedStyles(createStyles);
  // The scrim follows the card inside the frame so that it paints over the card's top: it is 110
  // high and the card starts at 101, an overlap of 9. The bottom fade is the last layer on the
  // canvas and covers 400 to 600.
  return (
    <Canvas>
      <ScreenFrame style={styles.screen} fade="top" radius={SCREEN_HEAD}>
        <ScreenContent />
        <Dissolve side="top" cap={0.7} style={styles.topScrim} />
      </ScreenFrame>
      <SpotRing radius={cornerRadius.pill} style={styles.spot}>
        <HeaderPill />
      </SpotRing>
      <Callout n={1} x={93.5} y={150} direction="up" />
      <Callout n={2} x={275.5} y={150} direction="up" />
      <Callout n={3} x={323.5} y={150} direction="up" />
      <Dissolve side="bottom" style={styles.bottomFade} />
    </Canvas>
  );
}

/** The printer has nothing to do, so its card shows the next job without progress. */
function ScreenContent() {
  const styles = useThemedStyles(createStyles);
  // The picture scales to fit the space whole, without cropping. A fade duration of 0 turns off
  // Android's fade-in for images, so the picture stands there at once with the rest of the
  // drawing.
  return (
    <View style={styles.card}>
      <SampleTabs labels={VIEWPORT_TABS} style={styles.tabs} />
      <View style={styles.times}>
        <Sample style={styles.eyebrow}>Started at -</Sample>
        <Sample style={styles.eyebrow}>Finished -</Sample>
      </View>
      <View style={styles.render}>
        <Image source={BUILD_VIEWPORT_PICTURE} resizeMode="contain" fadeDuration={0} style={styles.picture} />
      </View>
    </View>
  );
}

/**
 * The middle part takes the width left between avatar and buttons. Inside it the state and the dot
 * keep their size, and the model name alone may shrink and is cut to one line, so a narrow screen
 * shortens the model first.
 */
function HeaderPill() {
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  return (
    <View style={styles.pill}>
      <PrinterAvatar state="ready" name="AmberInlet" />
      <View style={styles.printer}>
        <Sample style={styles.name}>AmberInlet</Sample>
        <View style={styles.status}>
          <StatusDot color={colors.positiveStrong} />
          <Sample style={styles.state}>Ready</Sample>
          <View style={styles.dot} />
          <Sample numberOfLines={1} style={[styles.state, styles.model]}>
            Tavo Cielo
          </Sample>
        </View>
      </View>
      <View style={styles.actions}>
        <VelmarinIcon name={Icon.Timelapses} size={24} color={colors.iconMuted} />
        <View style={styles.divider} />
        <VelmarinIcon name={Icon.Profile} size={24} color={colors.iconMuted} />
      </View>
    </View>
  );
}

/**
 * The button group is 56 high; with the pill's padding of 4 and border of 1 on each side, the pill
 * is at least 66 high. The group's inner shadow makes it look sunk into the pill, and its strength
 * depends on the scheme: 0.2 on dark, where a weak shadow would vanish, and 0.05 on light. The
 * card's height of 390 from a top of 101 ends at 491, just past the frame's 490, so its lower edge
 * does not close the picture.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    screen: { position: 'absolute', left: 15, top: 124, width: 360, height: 490 },
    topScrim: { top: 0, left: 0, right: 0, height: 110 },
    bottomFade: { top: 400, left: 0, right: 0, height: 200 },
    card: {
      position: 'absolute',
      top: 101,
      left: 20,
      right: 20,
      height: 390,
      overflow: 'hidden',
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: cornerRadius.xl,
      backgroundColor: colors.background,
      opacity: DIM_OPACITY,
    },
    tabs: { margin: 16 },
    times: { flexDirection: 'row', justifyContent: 'space-between', paddingHorizontal: 20 },
    eyebrow: { fontFamily: fontFamily.medium, fontSize: 12, textTransform: 'uppercase', color: colors.textMuted },
    render: { height: 200, paddingHorizontal: 16, paddingVertical: 8 },
    picture: { width: '100%', height: '100%' },
    spot: { position: 'absolute', top: 141, left: 32, right: 32 },
    pill: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 8,
      padding: 4,
      borderWidth: 1,
      borderColor: colors.s3,
      borderRadius: cornerRadius.pill,
      backgroundColor: colors.backgroundElevated,
      boxShadow: `0 0 0.5px ${colors.headerShadow}, 0 4px 8px ${colors.headerShadow}`,
    },
    printer: { flex: 1, gap: 2 },
    name: { fontFamily: fontFamily.medium, fontSize: 14, letterSpacing: 0.2, color: colors.text },
    status: { flexDirection: 'row', alignItems: 'center', gap: 4 },
    state: {
      fontFamily: fontFamily.medium,
      fontSize: 11,
      letterSpacing: -0.2,
      textTransform: 'uppercase',
      color: colors.text,
    },
    model: { flexShrink: 1, color: colors.textSecondary },
    dot: { width: 3, height: 3, borderRadius: 1.5, backgroundColor: colors.textSecondary },
    actions: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 12,
      height: 56,
      paddingHorizontal: 16,
      borderWidth: 1,
      borderColor: colors.s3,
      borderRadius: cornerRadius.pill,
      backgroundColor: colors.background,
      boxShadow: `inset 0 4px 8px rgba(0,0,0,${colors.scheme === 'dark' ? 0.2 : 0.05})`,
    },
    divider: { width: 1, height: 20, backgroundColor: colors.border },
  });
