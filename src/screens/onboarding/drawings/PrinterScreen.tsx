import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import {
  Canvas,
  DASHBOARD_SCREEN,
  DIM_OPACITY,
  Dissolve,
  NavLift,
  NavPill,
  NavSlot,
  SCREEN_FOOT,
  ScreenFrame,
  SpotRing,
} from './kit';
import { ScrollBar } from './ScrollBar';

interface PrinterScreenProps {
  /** What the step is about, and where it stands. */
  spot: ReactNode;
  spotTop: number;
  spotHeight?: number;
  /** The cards before or after it, and where they stand in the screen. */
  others: ReactNode;
  othersTop: number;
  /** Where the bar says that the screen has been scrolled to. */
  thumbTop: number;
  /** How much of the canvas vanishes at its top. */
  fadeHeight?: number;
  /** Callouts. */
  children?: ReactNode;
}

/** The printer screen, scrolled to one of its cards. */
export function PrinterScreen(props: PrinterScreenProps) {
  const { spot, spotTop, spotHeight, others, othersTop, thumbTop, fadeHeight, children } = props;
  return (
    <Canvas>
      <ScreenFrame style={DASHBOARD_SCREEN} fade="bottom" radius={SCREEN_FOOT}>
        <View style={[styles.others, { top: othersTop }]}>{others}</View>
        <ScrollBar thumbTop={thumbTop} />
        <NavLift />
      </ScreenFrame>
      {fadeHeight && <Dissolve side="top" style={[styles.fade, { height: fadeHeight }]} />}
      <SpotRing style={[styles.spot, { top: spotTop, height: spotHeight }]}>{spot}</SpotRing>
      <NavSlot>
        <NavPill ring={1} />
      </NavSlot>
      {children}
    </Canvas>
  );
}

const styles = StyleSheet.create({
  others: { position: 'absolute', left: 19, width: 320, gap: 12, opacity: DIM_OPACITY },
  fade: { top: 0, left: 0, right: 0 },
  spot: { position: 'absolute', left: 29, width: 332 },
});
