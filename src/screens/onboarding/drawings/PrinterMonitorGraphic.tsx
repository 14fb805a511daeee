import { StyleSheet, View } from 'react-native';

import { CartridgeLevelGauge } from '../../../ui/CartridgeLevelGauge';
import { StatusDot } from '../../../ui/StatusDot';
import type { ThemeColors } from '../../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../../ui/theme/tokens';
import { JobCard } from './JobCard';
import {
  Badge,
  Canvas,
  DASHBOARD_SCREEN,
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
import { ScrollBar } from './ScrollBar';

/** What is in the printer: build platform, tank, cartridge. */
export function PrinterMonitorGraphic() {
  const styles = useThemedStyles(createStyles);
  return (
    <Canvas>
      <ScreenFrame style={DASHBOARD_SCREEN} fade="bottom" radius={SCREEN_FOOT}>
        <View style={styles.jobCard}>
          <JobCard />
        </View>
        <ScrollBar thumbTop={296} />
        <NavLift />
      </ScreenFrame>
      <Dissolve side="top" style={styles.topFade} />
      <SpotRing style={styles.spot}>
        <PrinterInfo />
      </SpotRing>
      <NavSlot>
        <NavPill ring={1} />
      </NavSlot>
    </Canvas>
  );
}

function PrinterInfo() {
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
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

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    jobCard: { position: 'absolute', left: 19, top: -231, width: 320, opacity: DIM_OPACITY },
    topFade: { top: 0, left: 0, right: 0, height: 122 },
    spot: { position: 'absolute', left: 29, top: 79, width: 332 },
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
