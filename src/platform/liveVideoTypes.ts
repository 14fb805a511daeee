import type { ReactElement } from 'react';

export interface IceServer {
  urls: string | string[];
  username?: string;
  credential?: string;
}

export interface LiveCandidate {
  candidate: string;
  sdpMid?: string;
  sdpMLineIndex?: number;
  usernameFragment?: string;
}

/** What the device shows of a camera far away. */
export interface VideoStream {
  readonly id: string;
}

export interface LiveConnectionEvents {
  onStream: (stream: VideoStream) => void;
  /** Null after the last one. */
  onCandidate: (candidate: LiveCandidate | null) => void;
  /** The state of the way to the printer, such as "connected" or "failed". */
  onIceState: (state: string) => void;
  /** The same of the connection that goes this way. */
  onConnectionState: (state: string) => void;
}

/** One entry of a connection's statistics. The names are those of the WebRTC standard; each kind has some of them. */
export interface ConnectionStat {
  id?: string;
  type?: string;
  state?: string;
  selected?: boolean;
  nominated?: boolean;
  selectedCandidatePairId?: string;
  localCandidateId?: string;
  remoteCandidateId?: string;
  candidateType?: string;
  framesDecoded?: number;
}

/** A connection that only receives one video. */
export interface LiveConnection {
  createOffer: () => Promise<string>;
  takeAnswer: (answer: { type: string; sdp: string }) => Promise<void>;
  addCandidate: (candidate: LiveCandidate) => Promise<void>;
  readStats: () => Promise<ConnectionStat[]>;
  close: () => void;
}

export type OpenLiveConnection = (
  servers: IceServer[],
  usesAllNetworks: boolean,
  events: LiveConnectionEvents,
) => LiveConnection;

export interface LiveVideoProps {
  stream: VideoStream;
  onFirstFrame: () => void;
}

export type LiveVideo = (props: LiveVideoProps) => ReactElement;
