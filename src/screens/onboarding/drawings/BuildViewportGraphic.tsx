import { StyleSheet, View } from 'react-native';

import type { ThemeColors } from '../../../ui/theme/colors';
import { useThemedStyles } from '../../../ui/theme/themeStore';
import { cornerRadius } from '../../../ui/theme/tokens';
import {
  Callout,
  Canvas,
  DASHBOARD_SCREEN,
  DIM_OPACITY,
  NavLift,
  NavPill,
  NavSlot,
  SCREEN_FOOT,
  ScreenFrame,
  SpotRing,
} from './kit';
import { SCROLL_TOP, ScrollBar } from './ScrollBar';
import { StatusViewportCard } from './StatusViewportCard';

/** The card of the running print: time, progress, layers. */
export function BuildViewportGraphic() {
  const styles = useThemedStyles(createStyles);
  return (
    <Canvas>
      <ScreenFrame style={DASHBOARD_SCREEN} fade="bottom" radius={SCREEN_FOOT}>
        <View style={styles.cardsBelow}>
          <View style={[styles.card, { height: 220 }]} />
          <View style={[styles.card, { height: 200 }]} />
        </View>
        <ScrollBar thumbTop={SCROLL_TOP} />
        <NavLift />
      </ScreenFrame>
      <SpotRing style={styles.spot}>
        <StatusViewportCard />
      </SpotRing>
      <NavSlot>
        <NavPill ring={1} />
      </NavSlot>
      <Callout n={1} x={55} y={405} direction="down" />
      <Callout n={2} x={71} y={313} direction="up" />
      <Callout n={3} x={319} y={313} direction="up" />
    </Canvas>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    cardsBelow: { position: 'absolute', top: 397, left: 19, right: 19, gap: 12, opacity: DIM_OPACITY },
    card: { borderWidth: 1, borderColor: colors.border, borderRadius: cornerRadius.xl, backgroundColor: colors.card },
    spot: { position: 'absolute', left: 29, top: 79, width: 332, height: 340 },
  });
