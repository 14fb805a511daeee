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
  onCandidate: (candidate: LiveCandidate) => void;
  /** The state of the way to the printer, such as "connected" or "failed". */
  onState: (state: string) => void;
}

/** A connection that only receives one video. */
export interface LiveConnection {
  createOffer: () => Promise<string>;
  takeAnswer: (answer: { type: string; sdp: string }) => Promise<void>;
  addCandidate: (candidate: LiveCandidate) => Promise<void>;
  /** How many pictures have been decoded; null where the device does not tell. */
  countFrames: () => Promise<number | null>;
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
