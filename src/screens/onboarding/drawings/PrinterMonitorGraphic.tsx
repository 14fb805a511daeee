/*
 * Draws a still picture of the printer's contents, with every value written in place rather than
 * read from a printer. PrinterMonitorGraphic gives PrinterScreen two layers: PrinterInfo stands in
 * the ring at full strength, and JobCard lies in the screen behind it at the dimmed opacity. No
 * callouts are passed, because the numbers 1 to 3 sit in the cards' own headings, which Heading
 * draws along with a status dot.
 */
import { StyleSheet, View } from 'react-native';

import { CartridgeLevelGauge } from '../../../ui/CartridgeLevelGauge';
import { StatusDot } from '../../../ui/StatusDot';
import type { ThemeColors } from '../../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../../ui/theme/tokens';
import { JobCard } from './JobCard';
import { Badge, PrinterArt, Sample } from './kit';
import { PrinterScreen } from './PrinterScreen';

/** What is in the printer: build platform, tank, cartridge. */
export function PrinterMonitorGraphic() {
  // The thumb is at the end of its travel: 296 plus its height of 72 is 368, where the track (68 +
  // 300) ends. The negative top pushes JobCard up so that the screen's edge cuts it off. The fade
  // reaches down to 122, past the ring's top at 79, but the ring is drawn after it and stays
  // clear.
  return (
    <PrinterScreen
      spot={<PrinterInfo />}
      spotTop={79}
      others={<JobCard />}
      othersTop={-231}
      thumbTop={296}
      fadeHeight={122}
    />
  );
}

function PrinterInfo() {
  // The dots repeat the states that PrinterArt draws from SAMPLE_PARTS: platform in error, tank
  // and cartridge ready. Change both together, or picture and cards disagree.
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  // The ring's 332 less 6 of border and padding on each side leaves 320, so each half is (320 -
  // 12) / 2 = 154 wide and the 140 wide art fits. The amount and the gauge are separate literals
  // that must agree: 212 / 0.848 = 250.
  return (
    <View style={styles.info}>
      <View style={styles.halves}>
        <View style={[styles.card, styles.art]}>
          <PrinterArt width={140} />
        </View>
        <View style={styles.column}>
          <View style={styles.raised}>
            <View style={styles.panel}>
              <Heading n={1} title={'Build\nPlatform'} color={colors.danger} />
              <Sample numberOfLines={1} style={[styles.value, styles.tight]}>
                Clean and reinsert
              </Sample>
            </View>
          </View>
          <View style={[styles.card, styles.tank]}>
            <Heading n={2} title="Tank" color={colors.positive} />
            <Sample style={styles.value}>Lucent R5</Sample>
          </View>
        </View>
      </View>
      <View style={[styles.card, styles.cartridge]}>
        <Heading n={3} title="Cartridge" value="Lucent R5" color={colors.positive} />
        <View style={styles.level}>
          <View style={styles.volume}>
            <Sample style={styles.amount}>212</Sample>
            <Sample style={styles.unit}>mL</Sample>
          </View>
          <View style={styles.gauge}>
            <CartridgeLevelGauge fillFraction={0.848} />
          </View>
        </View>
      </View>
    </View>
  );
}

/**
 * The title takes the free width and pushes the value and dot to the right edge. Without a value,
 * the card puts its text below the heading instead.
 */
function Heading({ n, title, value, color }: { n: number; title: string; value?: string; color: string }) {
  const styles = useThemedStyles(createStyles);
  return (
    <View style={styles.heading}>
      <Badge n={n} />
      <Sample style={styles.title}>{title}</Sample>
      {value && (
        <Sample numberOfLines={1} style={styles.value}>
          {value}
        </Sample>
      )}
      <StatusDot color={color} />
    </View>
  );
}

/**
 * Both small cards inset their content by 17: the raised one by 1 + 2 + 1 + 13, the tank by 1 +
 * 16. The right column is 102 + 12 + 96 = 210 high, and the art card stretches to match.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    info: { gap: 12, borderRadius: cornerRadius.xl, backgroundColor: colors.background },
    halves: { flexDirection: 'row', gap: 12 },
    card: { borderWidth: 1, borderColor: colors.border, borderRadius: cornerRadius.xl },
    art: { flex: 1, alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
    column: { flex: 1, gap: 12 },
    raised: {
      padding: 2,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: cornerRadius.xl,
      backgroundColor: colors.card,
    },
    panel: {
      justifyContent: 'space-between',
      height: 96,
      padding: 13,
      borderWidth: 1,
      borderColor: colors.borderStrong,
      borderRadius: 21,
      backgroundColor: colors.s3,
    },
    tank: { justifyContent: 'space-between', height: 96, padding: 16 },
    heading: { flexDirection: 'row', alignItems: 'center', gap: 7 },
    title: {
      flex: 1,
      fontFamily: fontFamily.medium,
      fontSize: 14,
      lineHeight: 16,
      textTransform: 'uppercase',
      color: colors.textSecondary,
    },
    value: { fontFamily: fontFamily.medium, fontSize: 14, color: colors.text },
    tight: { letterSpacing: -0.2 },
    cartridge: { paddingTop: 16, paddingHorizontal: 16, paddingBottom: 12 },
    level: { flexDirection: 'row', alignItems: 'flex-end', justifyContent: 'space-between' },
    volume: { flexDirection: 'row', alignItems: 'flex-end', gap: 4 },
    amount: { fontFamily: fontFamily.medium, fontSize: 32, lineHeight: 38, letterSpacing: -1.28, color: colors.text },
    unit: { marginBottom: 4, fontFamily: fontFamily.regular, fontSize: 12, color: colors.textSecondary },
    gauge: { marginBottom: 8 },
  });
