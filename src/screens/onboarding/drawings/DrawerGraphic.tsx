/*
 * Draws a still picture of the printer list lying over a dimmed printer screen. The screen, its
 * edge and the ringed drawer are separate layers at the same left and top, so they must be moved
 * together. PrinterRow renders one active printing sample and two ready ones, and picks its avatar
 * state from whether a progress value was given. Fades and callouts are laid on the canvas after
 * those layers, at coordinates of their own.
 */
import { StyleSheet, View } from 'react-native';

import { PrinterAvatar } from '../../../printer/PrinterAvatar';
import { Icon, VelmarinIcon } from '../../../ui/Icon';
import { StatusDot } from '../../../ui/StatusDot';
import type { ThemeColors } from '../../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../../ui/theme/tokens';
import { Callout, Canvas, DIM_OPACITY, Dissolve, RING_GAP, RING_WIDTH, Sample, SCREEN_RADIUS, SpotRing } from './kit';
import { StatusViewportCard } from './StatusViewportCard';

/** The printers drawer, open over the printer screen. */
export function DrawerGraphic() {
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  // Later layers cover earlier ones. The screen edge is a view of its own so that its line runs
  // above the backdrop and the scrim, which would otherwise paint over it. The fades follow the
  // ring so that the drawer dissolves together with its outline, and the callouts come last to
  // stay clear of the fades.
  return (
    <Canvas>
      <View style={styles.screen}>
        <View style={styles.backdrop}>
          <StatusViewportCard />
        </View>
        <Dissolve side="top" cap={0.7} style={styles.topScrim} />
      </View>
      <View style={[styles.screen, styles.screenEdge]} />
      <SpotRing sides="no-bottom" radius={{ topLeft: SCREEN_RADIUS, topRight: 4 }} style={styles.spot}>
        <View style={styles.drawer}>
          <View style={styles.header}>
            <View style={styles.titleRow}>
              <Sample style={styles.title}>My Printers</Sample>
              <VelmarinIcon name={Icon.Timelapses} size={24} color={colors.textSecondary} />
              <VelmarinIcon name={Icon.Profile} size={24} color={colors.textSecondary} />
            </View>
            <View style={styles.search}>
              <VelmarinIcon name={Icon.Search} size={24} color={colors.searchPlaceholder} />
              <Sample numberOfLines={1} style={styles.placeholder}>
                Search printer name
              </Sample>
            </View>
          </View>
          <View style={styles.list}>
            <PrinterRow
              active
              name="AmberInlet"
              material="Slate R5"
              volume="500 mL"
              status="Printing"
              statusColor={colors.positive}
              time="3 h 52 min"
              progressPct={40}
            />
            {['PaleCove', 'PineCrest'].map((name) => (
              <PrinterRow
                key={name}
                name={name}
                material="Lucent R5"
                volume="133 mL"
                status="Ready"
                statusColor={colors.positiveStrong}
              />
            ))}
          </View>
        </View>
      </SpotRing>
      <Dissolve side="bottom" style={styles.bottomFade} />
      <Dissolve side="right" style={styles.rightFade} />
      <Callout n={1} x={173.5} y={150} direction="up" />
      <Callout n={2} x={300} y={339.5} direction="left" />
    </Canvas>
  );
}

interface PrinterRowProps {
  name: string;
  material: string;
  volume: string;
  status: string;
  /**
   * Tints both the dot and the status word, so the two cannot drift apart.
   */
  statusColor: string;
  /**
   * Left out for a printer that is not printing, and the name then has its line to itself.
   */
  time?: string;
  /**
   * Its presence, not its size, makes the avatar show printing: 0 still counts as printing, while
   * undefined gives ready.
   */
  progressPct?: number;
  /** It is the chosen printer. */
  active?: boolean;
}

/**
 * A row has three lines of text beside the avatar. The name takes the free width of its line and
 * is cut to one row, which keeps the time at the right edge. The active style comes after the base
 * style in the array, so its full borders replace the hairline below.
 */
function PrinterRow({ name, material, volume, status, statusColor, time, progressPct, active }: PrinterRowProps) {
  const styles = useThemedStyles(createStyles);
  return (
    <View style={[styles.row, active && styles.activeRow]}>
      <PrinterAvatar state={progressPct === undefined ? 'ready' : 'printing'} progressPct={progressPct} name={name} />
      <View style={styles.texts}>
        <View style={[styles.line, styles.nameLine]}>
          <Sample numberOfLines={1} style={styles.name}>
            {name}
          </Sample>
          {time && <Sample style={styles.time}>{time}</Sample>}
        </View>
        <View style={styles.line}>
          <Sample style={styles.meta}>{material}</Sample>
          <View style={styles.dot} />
          <Sample style={styles.meta}>{volume}</Sample>
        </View>
        <View style={[styles.line, styles.statusLine]}>
          <StatusDot color={statusColor} />
          <Sample style={[styles.status, { color: statusColor }]}>{status}</Sample>
          <View style={styles.dot} />
          <Sample style={styles.model}>Tavo Cielo</Sample>
        </View>
      </View>
    </View>
  );
}

/**
 * The screen spans 22 to 370 on the canvas (22 + 348) and the drawer ends at 307 (22 + 285). The
 * backdrop starts 298 into the screen, so just 50 of its 350 width shows and the rest is clipped.
 * The right fade starts at 329 and is 41 wide, ending on the same 370. The drawer's corner radius
 * is the screen radius less the ring's width and gap, which keeps the two curves parallel. A
 * change to one of these numbers needs the others checked.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    screen: { position: 'absolute', left: 22, top: 124, width: 348, height: 490, overflow: 'hidden' },
    screenEdge: {
      borderTopWidth: 1,
      borderLeftWidth: 1,
      borderColor: colors.card,
      borderTopLeftRadius: SCREEN_RADIUS,
    },
    backdrop: { position: 'absolute', left: 298, top: 101, width: 350, height: 390, opacity: DIM_OPACITY },
    topScrim: { top: 0, left: 0, right: 0, height: 110 },
    spot: { position: 'absolute', left: 22, top: 124, width: 285, height: 490 },
    drawer: {
      flex: 1,
      overflow: 'hidden',
      borderWidth: 1,
      borderColor: colors.s3,
      borderTopLeftRadius: SCREEN_RADIUS - RING_WIDTH - RING_GAP,
      backgroundColor: colors.backgroundElevated,
    },
    header: { gap: 24, paddingTop: 24, paddingBottom: 20, borderBottomWidth: 1, borderColor: colors.separator },
    titleRow: { flexDirection: 'row', alignItems: 'center', gap: 16, paddingHorizontal: 20 },
    title: { flex: 1, fontFamily: fontFamily.medium, fontSize: 24, letterSpacing: -0.96, color: colors.text },
    search: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 8,
      height: 48,
      marginHorizontal: 20,
      paddingHorizontal: 12,
      borderWidth: 1,
      borderColor: colors.s5,
      borderRadius: cornerRadius.m,
      backgroundColor: colors.background,
    },
    placeholder: { flex: 1, fontFamily: fontFamily.regular, fontSize: 16, color: colors.searchPlaceholder },
    list: { paddingTop: 20 },
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 14,
      minHeight: 88,
      paddingLeft: 20,
      paddingRight: 24,
      paddingVertical: 12,
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderColor: colors.separator,
    },
    activeRow: { borderTopWidth: 1, borderBottomWidth: 1, borderColor: colors.s4, backgroundColor: colors.s3 },
    texts: { flex: 1, gap: 5 },
    line: { flexDirection: 'row', alignItems: 'center', gap: 4 },
    nameLine: { gap: 8 },
    statusLine: { gap: 5 },
    name: { flex: 1, fontFamily: fontFamily.medium, fontSize: 16, color: colors.text },
    time: { fontFamily: fontFamily.bold, fontSize: 12, textTransform: 'uppercase', color: colors.text },
    meta: { fontFamily: fontFamily.medium, fontSize: 14, color: colors.textSecondary },
    dot: { width: 3, height: 3, borderRadius: 1.5, backgroundColor: colors.textSecondary },
    status: { fontFamily: fontFamily.bold, fontSize: 12, textTransform: 'uppercase' },
    model: { fontFamily: fontFamily.medium, fontSize: 12, textTransform: 'uppercase', color: colors.textSecondary },
    bottomFade: { top: 400, left: 0, right: 0, height: 200 },
    rightFade: { left: 329, top: 124, width: 41, height: 476 },
  });
