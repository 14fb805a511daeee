/*
 * Connects the live stream and the printer's details to the photo controls, and shows the photo
 * above them once there is one. useLiveSnapshot holds the state; this component passes it on and
 * decides whether there is anything to draw.
 */
import { Image, StyleSheet, View } from 'react-native';
import Animated, { FadeInDown, FadeOutDown } from 'react-native-reanimated';

import { useLiveSnapshot } from '../../../media/live/useLiveSnapshot';
import { MediaControlBar } from '../../../media/MediaControlBar';
import type { VideoStream } from '../../../platform/liveVideoTypes';
import { usePrinterModel } from '../../../printer/model/PrinterModelProvider';
import { cornerRadius } from '../../../ui/theme/tokens';
import { PAGE_GAP } from '../measures';

/**
 * Applied as the block appears and goes, which is why the Animated.View itself is mounted and
 * removed.
 */
const ENTERING = FadeInDown.duration(360);
const EXITING = FadeOutDown.duration(220);

/** Photos beside the live picture. One that was taken outlives the stream. */
export function LiveSnapshot({ stream }: { stream: VideoStream | null }) {
  const { serial, deviceInfo, firmware, status, activePrint, actions } = usePrinterModel();
  // A photo counts as mid-print only if there is an active print, the state is 'printing' and the
  // printer's actions allow a photo.
  const snapshot = useLiveSnapshot({
    stream,
    serial,
    printerName: deviceInfo.displayName,
    isMidPrint: activePrint !== null && status.state === 'printing' && actions.canTakePhoto,
    printerType: deviceInfo.printerTypeInfo?.canonicalId ?? null,
    firmwareVersion: firmware.currentVersion,
  });
  // What is not named here goes on to MediaControlBar as props, so a field added to the hook's
  // result ends up there too.
  const { phase, uri, capture, discard, ...actionsOfPhoto } = snapshot;
  // Comes after the hooks, which must run in each render. With the stream gone but a uri present,
  // photo and controls stay.
  if (!stream && !uri) return null;
  return (
    <Animated.View entering={ENTERING} exiting={EXITING} style={styles.place}>
      {uri && (
        <View style={styles.photo}>
          <Image source={{ uri }} style={StyleSheet.absoluteFill} testID="live-snapshot" />
        </View>
      )}
      <MediaControlBar
        kind="image"
        snapshot={{ phase, onCapture: capture, onDiscard: discard }}
        {...actionsOfPhoto}
        testID="live-snapshot-controls"
      />
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  place: { marginTop: PAGE_GAP, marginHorizontal: 20, gap: PAGE_GAP },
  photo: { aspectRatio: 4 / 3, borderRadius: cornerRadius.xl, overflow: 'hidden' },
});
