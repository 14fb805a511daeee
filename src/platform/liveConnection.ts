/*
 * Puts a peer connection that receives one video behind an interface that serves both the phone's
 * library and the browser. Events of the peer become callbacks, and its methods are narrowed to
 * those of LiveConnection. The order of calls matters: the offer first, then the answer to it,
 * then the other side's candidates, which a peer takes only once it has a remote description.
 */
import type {
  ConnectionStat,
  IceServer,
  LiveCandidate,
  LiveConnection,
  LiveConnectionEvents,
  VideoStream,
} from './liveVideoTypes';

/** The part of a peer connection that the phone's library and the browser have in common. */
interface Peer {
  addTransceiver(kind: 'video', init: { direction: 'recvonly' }): unknown;
  createOffer(): Promise<{ type: string; sdp?: string }>;
  setLocalDescription(description: object): Promise<void>;
  setRemoteDescription(description: object): Promise<void>;
  addIceCandidate(candidate: object): Promise<unknown>;
  getStats(): Promise<Map<string, ConnectionStat>>;
  close(): void;
  readonly iceConnectionState: string;
  readonly connectionState: string;
}

/**
 * A parameter of type never lets listeners for differently shaped events all be passed; each one
 * spells out its own shape.
 */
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
  { onStream, onCandidate, onIceState, onConnectionState }: LiveConnectionEvents,
): LiveConnection {
  peer.addEventListener('track', ({ streams }: { streams: VideoStream[] }) => {
    // A track may arrive without belonging to a stream, and then there is nothing to show.
    if (streams[0]) onStream(streams[0]);
  });
  peer.addEventListener('icecandidate', ({ candidate }: { candidate: LiveCandidate | null }) => {
    // Null means that no more will come and is passed on. A candidate whose line is empty is
    // dropped by the next check, and is not reported as the end.
    if (!candidate) onCandidate(null);
    if (!candidate?.candidate) return;
    // Picked one by one because in a browser these are getters of the prototype, which spreading
    // the object would miss.
    const { candidate: line, sdpMid, sdpMLineIndex, usernameFragment } = candidate;
    onCandidate({ candidate: line, sdpMid, sdpMLineIndex, usernameFragment });
  });
  peer.addEventListener('iceconnectionstatechange', () => onIceState(peer.iceConnectionState));
  peer.addEventListener('connectionstatechange', () => onConnectionState(peer.connectionState));

  return {
    async createOffer() {
      // Has to come before the offer, which would otherwise contain no video section for the other
      // side to answer.
      peer.addTransceiver('video', { direction: 'recvonly' });
      const offer = await peer.createOffer();
      // This starts the search for candidates, so onCandidate may be called before the caller has
      // received the offer's text.
      await peer.setLocalDescription(offer);
      return offer.sdp ?? '';
    },
    takeAnswer: (answer) => peer.setRemoteDescription(answer),
    async addCandidate(candidate) {
      await peer.addIceCandidate(candidate);
    },
    readStats: async () => [...(await peer.getStats()).values()],
    close: () => peer.close(),
  };
}
