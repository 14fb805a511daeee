import { StyleSheet, View } from 'react-native';

import {
  Callout,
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
import { JobCard } from './JobCard';
import { ScrollBar } from './ScrollBar';
import { StatusViewportCard } from './StatusViewportCard';

/** The card of the next job, with its way to the details. */
export function JobCardGraphic() {
  return (
    <Canvas>
      <ScreenFrame style={DASHBOARD_SCREEN} fade="bottom" radius={SCREEN_FOOT}>
        <View style={styles.viewport}>
          <StatusViewportCard />
        </View>
        <ScrollBar thumbTop={182} />
        <NavLift />
      </ScreenFrame>
      <Dissolve side="top" style={styles.topFade} />
      <SpotRing style={styles.spot}>
        <JobCard />
      </SpotRing>
      <NavSlot>
        <NavPill ring={1} />
      </NavSlot>
      <Callout n={2} x={326} y={164} direction="up" />
    </Canvas>
  );
}

const styles = StyleSheet.create({
  viewport: { position: 'absolute', left: 19, top: -219, width: 320, height: 328, opacity: DIM_OPACITY },
  topFade: { top: 0, left: 0, right: 0, height: 120 },
  spot: { position: 'absolute', left: 29, top: 149, width: 332 },
});
