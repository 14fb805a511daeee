/*
 * Composes the onboarding picture that highlights the next job, with the status card scrolled
 * mostly out above it. The single callout is number 2 because JobCard already shows badge 1.
 */
import { StyleSheet, View } from 'react-native';

import { JobCard } from './JobCard';
import { Callout } from './kit';
import { PrinterScreen } from './PrinterScreen';
import { StatusViewportCard } from './StatusViewportCard';

/** The card of the next job, with its way to the details. */
export function JobCardGraphic() {
  return (
    <PrinterScreen
      spot={<JobCard />}
      spotTop={149}
      others={
        <View style={styles.viewport}>
          <StatusViewportCard />
        </View>
      }
      othersTop={-219}
      thumbTop={182}
      fadeHeight={120}
    >
      <Callout n={2} x={326} y={164} direction="up" />
    </PrinterScreen>
  );
}

/**
 * With a top of -219, the height of 328 puts the foot of the wrapper at 109.
 */
const styles = StyleSheet.create({ viewport: { height: 328 } });
