/*
 * Opens connections with react-native-webrtc and shows a received stream in a native view that
 * fills its parent.
 */
import { StyleSheet } from 'react-native';
import { type MediaStream, RTCPeerConnection, RTCView } from 'react-native-webrtc';

import { connectionSettings, wrapPeer } from './liveConnection';
import type { LiveVideoProps, OpenLiveConnection } from './liveVideoTypes';

export const openLiveConnection: OpenLiveConnection = (servers, usesAllNetworks, events) => {
  const settings = connectionSettings(servers, usesAllNetworks) as ConstructorParameters<typeof RTCPeerConnection>[0];
  // The cast narrows the library's class to the few methods and events that wrapPeer uses on both
  // platforms.
  return wrapPeer(new RTCPeerConnection(settings) as unknown as Parameters<typeof wrapPeer>[0], events);
};

export function LiveVideo({ stream, onFirstFrame }: LiveVideoProps) {
  return (
    <RTCView
      objectFit="cover"
      onDimensionsChange={({ nativeEvent }) => {
        // A width above 0 is taken as the sign that a picture has arrived. A later change of size
        // reports again, so onFirstFrame must bear repeated calls.
        if (nativeEvent.width > 0) onFirstFrame();
      }}
      streamURL={(stream as MediaStream).toURL()}
      style={StyleSheet.absoluteFill}
    />
  );
}
