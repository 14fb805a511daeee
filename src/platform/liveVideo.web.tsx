/*
 * Opens connections with the browser's own RTCPeerConnection and shows a received stream in a
 * video element that fills its container. The element is muted because browsers may refuse to
 * autoplay video with sound.
 */
import { useEffect, useRef } from 'react';

import { connectionSettings, wrapPeer } from './liveConnection';
import type { LiveVideoProps, OpenLiveConnection } from './liveVideoTypes';

export const openLiveConnection: OpenLiveConnection = (servers, usesAllNetworks, events) =>
  wrapPeer(
    new RTCPeerConnection(connectionSettings(servers, usesAllNetworks)) as unknown as Parameters<typeof wrapPeer>[0],
    events,
  );

export function LiveVideo({ stream, onFirstFrame }: LiveVideoProps) {
  const video = useRef<HTMLVideoElement>(null);
  useEffect(() => {
    // The stream is an object, not an address, so it is set on the element itself; a new stream
    // replaces the former one in the same element.
    if (video.current) video.current.srcObject = stream as unknown as MediaStream;
  }, [stream]);
  return (
    <video
      ref={video}
      autoPlay
      muted
      playsInline
      onLoadedData={onFirstFrame}
      style={{ position: 'absolute', inset: 0, width: '100%', height: '100%', objectFit: 'cover' }}
    />
  );
}
