/*
 * Draws a still picture of the home screen with the navigation pill ringed and numbered. Small
 * components build the dimmed cards behind it from fixed sample values, and nothing here reads
 * printer data or answers to touch. The screen content sits inside the frame, while the pill,
 * callouts and top fade are placed on the canvas by absolute coordinates. Moving the pill
 * therefore means moving the callouts by hand as well.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { Icon, VelmarinIcon } from '../../../ui/Icon';
import { StatusDot } from '../../../ui/StatusDot';
import type { ThemeColors } from '../../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../../ui/theme/tokens';
import {
  Callout,
  Canvas,
  DIM_OPACITY,
  Dissolve,
  NavLift,
  NavPill,
  NavSlot,
  PrinterArt,
  Sample,
  SCREEN_FOOT,
  ScreenFrame,
  SpotRing,
} from './kit';

/** The navigation pill at the foot of the home screen. */
export function BottomTabsGraphic() {
  const styles = useThemedStyles(createStyles);
  // Order matters, since later siblings paint over earlier ones. The pill comes after the frame
  // and outside its dimmed content, so it keeps full strength, and the top fade comes last, over
  // the upper 200 of the canvas.
  return (
    <Canvas>
      <ScreenFrame style={styles.screen} fade="bottom" radius={SCREEN_FOOT}>
        <View style={styles.content}>
          <WelcomeViewport />
          <PrinterStatusRow />
          <CartridgeBox />
          <Sample style={styles.updated}>Last updated: 35 min ago</Sample>
        </View>
        <NavLift />
      </ScreenFrame>
      <NavSlot top={372}>
        <SpotRing radius={cornerRadius.pill}>
          <NavPill />
        </SpotRing>
      </NavSlot>
      <Callout n={1} x={119} y={442} direction="down" />
      <Callout n={2} x={195} y={442} direction="down" />
      <Callout n={3} x={272} y={442} direction="down" />
      <Dissolve side="top" style={styles.topFade} />
    </Canvas>
  );
}

/**
 * One caption style for both ends of the row above the wordmark. The single line keeps a long
 * caption from making that row taller.
 */
function Eyebrow({ children }: { children: ReactNode }) {
  const styles = useThemedStyles(createStyles);
  return (
    <Sample numberOfLines={1} style={styles.eyebrow}>
      {children}
    </Sample>
  );
}

/**
 * The welcome card stacks three parts with a gap of 12: captions, wordmark, and greeting with
 * readout. The first and last share the `ends` style, which pushes their two children to opposite
 * edges. The wordmark is a string in braces because JSX text would print the backslash and n
 * instead of breaking the line. Its two lines of 44 take 88 of the 150 slot, leaving 31 above and
 * below.
 */
function WelcomeViewport() {
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  return (
    <View style={styles.hero}>
      <View style={styles.ends}>
        <Eyebrow>Started at -</Eyebrow>
        <Eyebrow>Finished -</Eyebrow>
      </View>
      <View style={styles.wordmarkSlot}>
        <Sample style={styles.wordmark}>{'Tavo\nMobile'}</Sample>
      </View>
      <View style={styles.ends}>
        <View style={styles.welcomeBox}>
          <Sample style={styles.welcome}>Welcome</Sample>
        </View>
        <View style={styles.readout}>
          <View style={styles.thickness}>
            <VelmarinIcon name={Icon.Layers} size={16} color={colors.textSecondary} />
            <Sample style={styles.small}>- mm</Sample>
          </View>
          <Sample style={styles.small}>-</Sample>
        </View>
      </View>
    </View>
  );
}

/**
 * Both halves have flex 1, so they share the width equally whatever they contain. The right column
 * sets the height with two boxes of 112 and a gap of 12, 236 in total, and the picture box
 * stretches to match it. Anything of the printer art that sticks out of its box is cut off.
 */
function PrinterStatusRow() {
  const styles = useThemedStyles(createStyles);
  return (
    <View style={styles.statusRow}>
      <View style={[styles.box, styles.art]}>
        <PrinterArt width={120} />
      </View>
      <View style={styles.statusColumn}>
        <StatusBox label="BUILD PLATFORM" values={['Present']} />
        <StatusBox label="TANK" values={['Confirm mixer lock', 'Lucent R5']} />
      </View>
    </View>
  );
}

/**
 * The label stands at the top and the values at the bottom of a box of fixed height. With 112
 * outside, two borders of 1 and two paddings of 16 leave 78 for the text, which is why each line
 * is held to one row. The text of a value is also its React key, so the values of one box must
 * differ.
 */
function StatusBox({ label, values }: { label: string; values: string[] }) {
  const { positive } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  return (
    <View style={[styles.box, styles.statusBox]}>
      <View style={styles.statusTexts}>
        <Sample numberOfLines={1} style={styles.label}>
          {label}
        </Sample>
        <View style={styles.values}>
          {values.map((value) => (
            <Sample key={value} numberOfLines={1} style={styles.value}>
              {value}
            </Sample>
          ))}
        </View>
      </View>
      <StatusDot color={positive} />
    </View>
  );
}

/**
 * The texts take the spare width and push the gauge to the right edge. The gauge level is a fixed
 * drawing and is not worked out from the amount beside it, so changing one leaves the other as it
 * was.
 */
function CartridgeBox() {
  const { positive } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  return (
    <View style={[styles.box, styles.cartridge]}>
      <View style={styles.cartridgeTexts}>
        <Sample style={styles.label}>CARTRIDGE</Sample>
        <View style={styles.volume}>
          <Sample style={styles.amount}>212</Sample>
          <Sample style={styles.unit}>mL</Sample>
        </View>
        <Sample style={styles.value}>Lucent R5</Sample>
      </View>
      <View style={styles.gauge}>
        <StatusDot color={positive} />
        <View style={styles.level}>
          <View style={styles.levelFill} />
        </View>
      </View>
    </View>
  );
}

/**
 * The content starts 135 above the top of the frame, which brings the lower cards into the
 * picture. Its opacity multiplies with that of the cartridge box inside it, so that box looks
 * fainter than its neighbours. The gauge is 64 high with borders of 1, so 62 remain inside; the
 * top margin of 47.75 leaves a fill of 14.25, about 23 percent. The unit's bottom margin of 6
 * lifts the small text towards the baseline of the large number.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    screen: { position: 'absolute', left: 15, top: 20, width: 360, height: 450 },
    content: { position: 'absolute', top: -135, left: 20, right: 20, gap: 12, opacity: DIM_OPACITY },
    topFade: { top: 0, left: 0, right: 0, height: 200 },
    eyebrow: {
      fontFamily: fontFamily.medium,
      fontSize: 12,
      textTransform: 'uppercase',
      color: colors.textMuted,
    },
    hero: {
      gap: 12,
      padding: 12,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: cornerRadius.xl,
      backgroundColor: colors.card,
    },
    ends: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
    wordmarkSlot: { height: 150, alignItems: 'center', justifyContent: 'center' },
    wordmark: {
      fontFamily: fontFamily.display,
      fontSize: 40,
      lineHeight: 44,
      textAlign: 'center',
      textTransform: 'uppercase',
      color: colors.borderStrong,
    },
    welcomeBox: {
      paddingHorizontal: 12,
      paddingVertical: 6,
      borderWidth: 1,
      borderColor: colors.text,
      borderRadius: cornerRadius.m,
    },
    welcome: {
      fontFamily: fontFamily.display,
      fontSize: 32,
      lineHeight: 34,
      textTransform: 'uppercase',
      color: colors.text,
    },
    readout: { alignItems: 'flex-end', gap: 2 },
    thickness: { flexDirection: 'row', alignItems: 'center', gap: 4 },
    small: { fontFamily: fontFamily.regular, fontSize: 12, color: colors.textSecondary },
    box: { borderWidth: 1, borderColor: colors.border, borderRadius: cornerRadius.xl },
    statusRow: { flexDirection: 'row', gap: 12 },
    art: { flex: 1, alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
    statusColumn: { flex: 1, gap: 12 },
    statusBox: { flexDirection: 'row', gap: 4, height: 112, padding: 16 },
    statusTexts: { flex: 1, justifyContent: 'space-between' },
    label: { fontFamily: fontFamily.medium, fontSize: 13, letterSpacing: -0.3, color: colors.textSecondary },
    values: { gap: 2 },
    value: { fontFamily: fontFamily.bold, fontSize: 13, letterSpacing: -0.5, color: colors.text },
    cartridge: { flexDirection: 'row', gap: 4, padding: 16, opacity: DIM_OPACITY },
    cartridgeTexts: { flex: 1, gap: 2 },
    volume: { flexDirection: 'row', alignItems: 'flex-end', gap: 4 },
    amount: { fontFamily: fontFamily.medium, fontSize: 32, lineHeight: 38, letterSpacing: -1.28, color: colors.text },
    unit: { marginBottom: 6, fontFamily: fontFamily.regular, fontSize: 12, color: colors.textSecondary },
    gauge: { alignItems: 'center', justifyContent: 'center', gap: 8 },
    level: {
      width: 8,
      height: 64,
      overflow: 'hidden',
      borderWidth: 1,
      borderColor: colors.s6,
      borderRadius: cornerRadius.s,
      backgroundColor: colors.s4,
    },
    levelFill: { flex: 1, marginTop: 47.75, backgroundColor: colors.warning },
    updated: { fontFamily: fontFamily.regular, fontSize: 12, textAlign: 'center', color: colors.textMuted },
  });
