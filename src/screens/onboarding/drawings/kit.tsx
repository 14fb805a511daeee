import type { ReactNode } from 'react';
import { StyleSheet, Text, type TextProps, View, type StyleProp, type ViewStyle } from 'react-native';

import type { IllustrationLayers } from '../../../printer/illustration/illustrationLayers';
import { PrinterTypeIllustration } from '../../../printer/illustration/PrinterTypeIllustration';
import { GradientScrim } from '../../../ui/GradientScrim';
import { Icon, VelmarinIcon } from '../../../ui/Icon';
import { type ThemeColors, withAlpha } from '../../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../../ui/theme/tokens';

// The measures of the guide's drawings, in units of their canvas.

export const GRAPHIC_W = 390;
export const GRAPHIC_H = 600;
/** Opacity of what a step is not about. */
export const DIM_OPACITY = 0.25;
/** The printer screen on the canvas. */
export const DASHBOARD_SCREEN = { position: 'absolute', left: 15, top: 30, width: 360, height: 495 } as const;
export const SCREEN_RADIUS = 56;
export const SCREEN_FOOT = { bottomLeft: SCREEN_RADIUS, bottomRight: SCREEN_RADIUS };
const NAV_TOP = 439;
export const RING_WIDTH = 3;
export const RING_GAP = 3;

const BADGE_SIZE = 21;
const CALLOUT_LINE = 40;
const NAV_LIFT_HEIGHT = 130;

/** The ground of every drawing. A picture only: touches pass through it, and its texts are samples that nobody reads out. */
export function Canvas({ children }: { children: ReactNode }) {
  const styles = useThemedStyles(createStyles);
  return (
    <View aria-hidden importantForAccessibility="no-hide-descendants" pointerEvents="none" style={styles.canvas}>
      {children}
    </View>
  );
}

/** A sample text. It keeps its size on the canvas, whatever size the user reads in. */
export function Sample(props: TextProps) {
  return <Text allowFontScaling={false} selectable={false} {...props} />;
}

interface Corners {
  topLeft?: number;
  topRight?: number;
  bottomLeft?: number;
  bottomRight?: number;
}

function rounded({ topLeft = 0, topRight = 0, bottomLeft = 0, bottomRight = 0 }: Corners, inset = 0): ViewStyle {
  const inside = (radius: number) => Math.max(0, radius - inset);
  return {
    borderTopLeftRadius: inside(topLeft),
    borderTopRightRadius: inside(topRight),
    borderBottomLeftRadius: inside(bottomLeft),
    borderBottomRightRadius: inside(bottomRight),
  };
}

/** How strong a screen's outline is from its top to its bottom. */
const STROKE_FADES = {
  bottom: { locations: [0, 0.5, 1], alphas: [0, 0.5, 1] },
  top: { locations: [0, 0.45, 1], alphas: [1, 0.5, 0] },
  lower: { locations: [0, 0.404, 1], alphas: [0, 1, 1] },
  middle: { locations: [0, 0.45, 1], alphas: [0, 1, 0] },
} as const;

interface ScreenFrameProps {
  style: StyleProp<ViewStyle>;
  fade: keyof typeof STROKE_FADES;
  radius: Corners;
  strokeless?: boolean;
  children: ReactNode;
}

/** A phone's screen, whose outline fades along its height. */
export function ScreenFrame({ style, fade, radius, strokeless = false, children }: ScreenFrameProps) {
  const { s4 } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  const { locations, alphas } = STROKE_FADES[fade];
  const [top, middle, bottom] = alphas;
  const stroke = strokeless ? 0 : 1;
  return (
    <View style={[style, rounded(radius), !strokeless && styles.screenShadow]}>
      {!strokeless && (
        <GradientScrim
          colors={[withAlpha(s4, top), withAlpha(s4, middle), withAlpha(s4, bottom)]}
          locations={locations}
          style={[StyleSheet.absoluteFill, styles.clipped, rounded(radius)]}
        />
      )}
      <View style={[styles.screen, { margin: stroke }, rounded(radius, 1)]}>{children}</View>
    </View>
  );
}

/** An eased way from solid to nothing: places from the solid edge on, and the colour's strength there. */
const DISSOLVE_STOPS = [
  [0, 1],
  [0.1403, 0.858],
  [0.2624, 0.731],
  [0.368, 0.618],
  [0.459, 0.518],
  [0.537, 0.43],
  [0.604, 0.353],
  [0.6616, 0.286],
  [0.7117, 0.229],
  [0.756, 0.179],
  [0.7963, 0.137],
  [0.8344, 0.101],
  [0.872, 0.07],
  [0.911, 0.044],
  [0.953, 0.021],
  [1, 0],
] as const;
const LOCATIONS = DISSOLVE_STOPS.map(([location]) => location);

const DIRECTIONS = {
  top: { start: { x: 0, y: 0 }, end: { x: 0, y: 1 } },
  bottom: { start: { x: 0, y: 1 }, end: { x: 0, y: 0 } },
  right: { start: { x: 1, y: 0 }, end: { x: 0, y: 0 } },
} as const;

interface DissolveProps {
  /** The solid edge. */
  side: keyof typeof DIRECTIONS;
  style: StyleProp<ViewStyle>;
  /** Scales the strength of the colour. */
  cap?: number;
}

/** Lets an edge of a drawing vanish into its ground. */
export function Dissolve({ side, style, cap = 1 }: DissolveProps) {
  const { background } = useThemeColors();
  // as thick as two coats of the colour, one over the other
  const coats = DISSOLVE_STOPS.map(([, alpha]) => withAlpha(background, 1 - (1 - alpha * cap) ** 2));
  return <GradientScrim colors={coats} locations={LOCATIONS} {...DIRECTIONS[side]} style={[styles.absolute, style]} />;
}

/** A faint light under the navigation pill, at the foot of a screen. */
export function NavLift() {
  const { s5 } = useThemeColors();
  return <GradientScrim colors={[withAlpha(s5, 0), withAlpha(s5, 0.2)]} style={styles.navLift} />;
}

const TABS = [Icon.Queue, Icon.Printers, Icon.Notification];

interface NavPillProps {
  active?: number;
  /** The button in a ring. */
  ring?: number;
}

/** The home screen's bottom tabs: prints, printer, notifications. */
export function NavPill({ active = 1, ring }: NavPillProps) {
  const styles = useThemedStyles(createStyles);
  return (
    <View style={[styles.pill, ring === 0 && { paddingLeft: 3 }, ring === TABS.length - 1 && { paddingRight: 3 }]}>
      {TABS.map((glyph, index) => {
        const button = (
          <View key={glyph} style={[styles.tab, index === active && styles.activeTab]}>
            <VelmarinIcon name={glyph} size={24} />
          </View>
        );
        return index === ring ? (
          <View key={glyph} style={styles.tabRing}>
            {button}
          </View>
        ) : (
          button
        );
      })}
    </View>
  );
}

/** Where the navigation pill stands: in the middle above the screen's foot, with a shadow. */
export function NavSlot({ top = NAV_TOP, children }: { top?: number; children: ReactNode }) {
  const styles = useThemedStyles(createStyles);
  return (
    <View style={[styles.navSlot, { top }]}>
      <View style={styles.navShadow}>{children}</View>
    </View>
  );
}

interface SpotRingProps {
  style?: StyleProp<ViewStyle>;
  radius?: number | Corners;
  sides?: 'no-bottom';
  children: ReactNode;
}

/** The ring around what a step is about. Its default roundness fits a card. */
export function SpotRing({ style, radius = cornerRadius.xl + RING_WIDTH + RING_GAP, sides, children }: SpotRingProps) {
  const styles = useThemedStyles(createStyles);
  const corners = typeof radius === 'number' ? { borderRadius: radius } : rounded(radius);
  return (
    <View style={[styles.ring, corners, sides === 'no-bottom' && { borderBottomWidth: 0 }, style]}>{children}</View>
  );
}

/** The number of a point in the step's text. Without a place it stands where it is put. */
export function Badge({ n, left, top }: { n: number; left?: number; top?: number }) {
  const styles = useThemedStyles(createStyles);
  const isPlaced = left !== undefined && top !== undefined;
  return (
    <View style={[styles.badge, isPlaced && { position: 'absolute', left, top }]}>
      <Sample style={styles.badgeNumber}>{n}</Sample>
    </View>
  );
}

interface CalloutProps {
  n: number;
  /** The spot that the line points at. */
  x: number;
  y: number;
  /** Where the badge lies, seen from the spot; "left" is a line that points left. */
  direction: 'up' | 'down' | 'left';
}

/** A badge at the end of a short line that points at a spot. */
export function Callout({ n, x, y, direction }: CalloutProps) {
  const styles = useThemedStyles(createStyles);
  const half = BADGE_SIZE / 2;
  const { line, badge } = {
    up: {
      line: { left: x - 0.5, top: y - CALLOUT_LINE, width: 1, height: CALLOUT_LINE },
      badge: { left: x - half, top: y - CALLOUT_LINE - BADGE_SIZE + 1 },
    },
    down: {
      line: { left: x - 0.5, top: y, width: 1, height: CALLOUT_LINE },
      badge: { left: x - half, top: y + CALLOUT_LINE - 1 },
    },
    left: {
      line: { left: x, top: y - 0.5, width: CALLOUT_LINE, height: 1 },
      badge: { left: x + CALLOUT_LINE, top: y - half },
    },
  }[direction];
  return (
    <>
      <View style={[styles.calloutLine, line]} />
      <Badge n={n} {...badge} />
    </>
  );
}

const SAMPLE_PARTS: IllustrationLayers = {
  tank: 'ready',
  platform: 'error',
  dispense: ['cartridge-ready', 'cartridge-missing'],
};

/** A printer whose build platform asks for attention. */
export function PrinterArt({ width }: { width: number }) {
  const { background } = useThemeColors();
  return (
    <View style={{ width, height: (width * 4) / 3 }}>
      <PrinterTypeIllustration model="tavocielo" layers={SAMPLE_PARTS} background={background} />
    </View>
  );
}

const styles = StyleSheet.create({
  absolute: { position: 'absolute' },
  navLift: { position: 'absolute', left: 0, right: 0, bottom: 0, height: NAV_LIFT_HEIGHT },
});

const createStyles = (colors: ThemeColors) => {
  const isDark = colors.scheme === 'dark';
  return StyleSheet.create({
    canvas: { width: GRAPHIC_W, height: GRAPHIC_H, overflow: 'hidden', backgroundColor: colors.background },
    clipped: { overflow: 'hidden' },
    screen: { flex: 1, overflow: 'hidden', backgroundColor: colors.background },
    // below the screen only: its sides fade out
    screenShadow: { boxShadow: `0 24px 20px -18px rgba(0,0,0,${isDark ? 0.6 : 0.12})` },
    pill: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 4,
      padding: 4,
      borderWidth: 1,
      borderColor: colors.s3,
      borderRadius: cornerRadius.pill,
      backgroundColor: colors.backgroundElevated,
    },
    tab: {
      width: 72,
      alignItems: 'center',
      paddingVertical: 16,
      borderWidth: 1,
      borderColor: 'transparent',
      borderRadius: cornerRadius.pill,
    },
    activeTab: { borderColor: colors.border, backgroundColor: colors.background },
    tabRing: {
      marginVertical: -RING_WIDTH - RING_GAP,
      padding: RING_GAP,
      borderWidth: RING_WIDTH,
      borderColor: colors.accent,
      borderRadius: 100,
    },
    navSlot: { position: 'absolute', left: 0, right: 0, alignItems: 'center' },
    navShadow: {
      borderRadius: cornerRadius.pill,
      boxShadow: `0 6px 14px rgba(0,0,0,${isDark ? 0.5 : 0.12})`,
    },
    ring: {
      padding: RING_GAP,
      borderWidth: RING_WIDTH,
      borderColor: colors.accent,
      backgroundColor: colors.background,
    },
    badge: {
      width: BADGE_SIZE,
      height: BADGE_SIZE,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1,
      borderColor: 'rgba(255,255,255,0.25)',
      borderRadius: cornerRadius.pill,
      backgroundColor: colors.accent,
    },
    badgeNumber: { fontFamily: fontFamily.bold, fontSize: 12, lineHeight: 18, color: colors.onAccent },
    calloutLine: { position: 'absolute', borderRadius: cornerRadius.pill, backgroundColor: colors.s8 },
  });
};
