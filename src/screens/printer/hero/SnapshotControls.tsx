/*
 * Places the media bar under the hero card and wires it to the snapshot controller it is given. It
 * keeps no state of its own, so phase, saving and sharing are as the controller reports them.
 */
import { StyleSheet } from 'react-native';
import Animated, { FadeInDown, FadeOutDown } from 'react-native-reanimated';

import type { LiveSnapshotController } from '../../../media/live/useLiveSnapshot';
import { MediaControlBar } from '../../../media/MediaControlBar';
import { PAGE_SIDE_PADDING } from '../../../ui/page/pageMeasures';
import { PAGE_GAP } from '../measures';

/**
 * Rises into place from below, and sinks away faster than it came.
 */
const ENTERING = FadeInDown.duration(360);
const EXITING = FadeOutDown.duration(220);

/** Takes photos beside the live picture, and says what can be done with one. */
export function SnapshotControls({ snapshot }: { snapshot: LiveSnapshotController }) {
  // Capture and discard go in with the phase as one object; the others keep their names.
  const { phase, capture, discard, onSave, saving, onShare, sharing } = snapshot;
  return (
    <Animated.View entering={ENTERING} exiting={EXITING} style={styles.place}>
      <MediaControlBar
        kind="image"
        snapshot={{ phase, onCapture: capture, onDiscard: discard }}
        {...{ onSave, saving, onShare, sharing }}
        testID="live-snapshot-controls"
      />
    </Animated.View>
  );
}

const styles = StyleSheet.create({ place: { marginTop: PAGE_GAP, marginHorizontal: PAGE_SIDE_PADDING } });
