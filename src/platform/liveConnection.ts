import type { LiveCandidate, LiveConnection, LiveConnectionEvents, IceServer, VideoStream } from './liveVideoTypes';

/** The part of a peer connection that the phone's library and the browser have in common. */
interface Peer {
  addTransceiver(kind: 'video', init: { direction: 'recvonly' }): unknown;
  createOffer(): Promise<{ type: string; sdp?: string }>;
  setLocalDescription(description: object): Promise<void>;
  setRemoteDescription(description: object): Promise<void>;
  addIceCandidate(candidate: object): Promise<unknown>;
  getStats(): Promise<unknown>;
  close(): void;
  readonly iceConnectionState: string;
  readonly connectionState: string;
}

type Listener = (event: never) => void;
type Listening = { addEventListener(type: string, listener: Listener): void };

/** The phone leaves out costly networks while a cheaper one is there, unless all are wanted. */
export const connectionSettings = (iceServers: IceServer[], usesAllNetworks: boolean) => ({
  iceServers,
  candidateNetworkPolicy: usesAllNetworks ? 'all' : 'low_cost',
  tcpCandidatePolicy: 'disabled',
});

export function wrapPeer(
  peer: Peer & Listening,
  { onStream, onCandidate, onState }: LiveConnectionEvents,
): LiveConnection {
  peer.addEventListener('track', ({ streams }: { streams: VideoStream[] }) => {
    if (streams[0]) onStream(streams[0]);
  });
  peer.addEventListener('icecandidate', ({ candidate }: { candidate: LiveCandidate | null }) => {
    if (!candidate?.candidate) return;
    const { candidate: line, sdpMid, sdpMLineIndex, usernameFragment } = candidate;
    onCandidate({ candidate: line, sdpMid, sdpMLineIndex, usernameFragment });
  });
  peer.addEventListener('iceconnectionstatechange', () => onState(peer.iceConnectionState));
  peer.addEventListener('connectionstatechange', () => onState(peer.connectionState));

  return {
    async createOffer() {
      peer.addTransceiver('video', { direction: 'recvonly' });
      const offer = await peer.createOffer();
      await peer.setLocalDescription(offer);
      return offer.sdp ?? '';
    },
    takeAnswer: (answer) => peer.setRemoteDescription(answer),
    async addCandidate(candidate) {
      await peer.addIceCandidate(candidate);
    },
    async countFrames() {
      const reports = (await peer.getStats()) as Map<string, { type: string; framesDecoded?: number }>;
      const video = [...reports.values()].find(({ type }) => type === 'inbound-rtp');
      return video?.framesDecoded ?? null;
    },
    close: () => peer.close(),
  };
}
