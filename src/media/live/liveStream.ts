import { createStore } from 'zustand/vanilla';

import { errorText } from '../../lib/errorText';
import type { LiveConnection, OpenLiveConnection, VideoStream } from '../../platform/liveVideoTypes';
import { classifyRestFailure, restFailureDetail } from '../../session/restFailure';
import * as service from '../../skyhub/liveStreams';
import { webrtcLog } from '../../telemetry/appLog';
import { reportUserFacingFailure } from '../../telemetry/failureReport';
import { stopWatching, untilStopped } from './stopWatching';

const POLL_MS = 500;
const POLLS_PER_STATUS = 4;
const CONNECT_TIMEOUT_MS = 45_000;
const HEARTBEAT_MS = 60_000;
const LIVE_CHECK_MS = 5000;
/** A picture that stands still for so many checks is not live. */
const FROZEN_CHECKS = 2;

export type LiveStreamStartMode = 'auto' | 'retry' | 'resume';

type LiveStreamErrorKey =
  'printerView.streamStartFailed' | 'printerView.streamConnectionFailed' | 'printerView.streamTimedOut';

export type LiveStreamState =
  | { state: 'idle' | 'requesting' | 'connecting' | 'ended' }
  | { state: 'streaming'; stream: VideoStream; isShown: boolean }
  | { state: 'error'; message: LiveStreamErrorKey };

interface Failure {
  reason: string;
  message: LiveStreamErrorKey;
  cause: string;
  isExpected?: boolean;
  context?: object;
}

/** One try to see the camera. What comes late for an older one changes nothing. */
interface Attempt {
  streamId: string | null;
  connection: LiveConnection | null;
  stream: VideoStream | null;
  isConnected: boolean;
  timers: ReturnType<typeof setInterval>[];
}

export type LiveStream = ReturnType<typeof createLiveStream>;

/** The camera of one printer. It films while somebody watches, and no longer. */
export function createLiveStream(serial: string, openConnection: OpenLiveConnection, isInBackground: () => boolean) {
  const store = createStore<LiveStreamState>(() => ({ state: 'idle' }));
  const show = (state: LiveStreamState) => store.setState(state, true);
  let current: Attempt | null = null;

  function release(attempt: Attempt, isOver = false): void {
    if (current === attempt) current = null;
    attempt.timers.forEach((timer) => clearInterval(timer));
    attempt.timers = [];
    attempt.connection?.close();
    attempt.connection = null;
    if (attempt.streamId && !isOver) stopWatching(attempt.streamId);
    attempt.streamId = null;
  }

  function fail(attempt: Attempt, failure: Failure, isOver = false): void {
    if (current !== attempt) return;
    webrtcLog.warn(`live stream failed: ${failure.reason}`);
    reportUserFacingFailure({
      area: 'live-cam',
      op: 'stream',
      cause: failure.cause,
      level: failure.isExpected || isInBackground() ? 'warning' : 'error',
      surface: 'toast',
      context: { ...failure.context, reason: failure.reason },
    });
    release(attempt, isOver);
    show({ state: 'error', message: failure.message });
  }

  /** Whoever is signed out, or may not watch, is told no more than that. */
  function refuse(attempt: Attempt, reason: string): void {
    if (current !== attempt) return;
    webrtcLog.warn(`${reason} — stopping live stream`);
    release(attempt, true);
    show({ state: 'error', message: 'printerView.streamStartFailed' });
  }

  function end(attempt: Attempt, reason: string, isOver = false): void {
    if (current !== attempt) return;
    webrtcLog.log(`live stream ended: ${reason}`);
    release(attempt, isOver);
    show({ state: 'ended' });
  }

  function every(attempt: Attempt, ms: number, work: () => Promise<void>): void {
    let isBusy = false;
    const timer = setInterval(() => {
      if (isBusy || current !== attempt) return;
      isBusy = true;
      void work()
        .catch((error: unknown) => {
          if (service.isAuthFailure(error)) refuse(attempt, 'Live stream unauthorised');
          // anything else may work the next time
        })
        .finally(() => {
          isBusy = false;
        });
    }, ms);
    attempt.timers.push(timer);
  }

  /** Fetches the printer's answer, then its addresses, until the connection stands. */
  function poll(attempt: Attempt, streamId: string): void {
    const known = new Set<string>();
    let polls = 0;
    let hasAnswer = false;
    every(attempt, POLL_MS, async () => {
      const { connection } = attempt;
      if (!connection || attempt.isConnected) return;
      polls += 1;
      if (polls % POLLS_PER_STATUS === 0) {
        const { status, termination_reason: why = 'no reason' } = await service.getStreamStatus(streamId);
        if (service.isTerminalStreamStatus(status)) {
          const reason = `backend reports ${status}: ${why}`;
          fail(attempt, { reason, message: 'printerView.streamStartFailed', cause: 'backend_terminated' }, true);
          return;
        }
      }
      if (!hasAnswer) {
        const answer = await service.getAnswer(streamId);
        if (!answer || current !== attempt) return;
        hasAnswer = true;
        try {
          await connection.takeAnswer(answer);
        } catch (error) {
          const reason = `setRemoteDescription failed: ${errorText(error)}`;
          fail(attempt, { reason, message: 'printerView.streamConnectionFailed', cause: 'answer_apply_failed' });
          return;
        }
      }
      for (const candidate of await service.getIceCandidates(streamId)) {
        if (current !== attempt) return;
        if (known.has(candidate.candidate)) continue;
        known.add(candidate.candidate);
        await connection.addCandidate(candidate);
      }
    });
  }

  /** Keeps the printer filming, and notices when its picture has died. */
  function keepAlive(attempt: Attempt, streamId: string): void {
    const beat = () => service.registerHeartbeat(streamId);
    void beat().catch(() => {}); // the next one comes in a minute
    every(attempt, HEARTBEAT_MS, beat);
    let frames = -1;
    let stillChecks = 0;
    every(attempt, LIVE_CHECK_MS, async () => {
      const seen = (await attempt.connection?.countFrames()) ?? null;
      stillChecks = seen !== null && seen === frames ? stillChecks + 1 : 0;
      frames = seen ?? -1;
      if (stillChecks >= FROZEN_CHECKS) {
        end(attempt, 'the picture stands still');
        return;
      }
      const { status, termination_reason: why = 'no reason' } = await service.getStreamStatus(streamId);
      if (service.isTerminalStreamStatus(status)) end(attempt, `backend reports ${status}: ${why}`, true);
    });
  }

  function showWhenReady(attempt: Attempt): void {
    const { stream, isConnected } = attempt;
    if (current === attempt && stream && isConnected) show({ state: 'streaming', stream, isShown: false });
  }

  function follow(attempt: Attempt, streamId: string, state: string): void {
    if (current !== attempt) return;
    if (state === 'connected' || state === 'completed') {
      if (attempt.isConnected) return;
      attempt.isConnected = true;
      attempt.timers.forEach((timer) => clearInterval(timer));
      attempt.timers = [];
      keepAlive(attempt, streamId);
      showWhenReady(attempt);
    } else if (['failed', 'disconnected', 'closed'].includes(state)) {
      if (attempt.isConnected) end(attempt, `connection ${state}`);
      // before it ever stood, a connection can still find its way
      else if (state !== 'disconnected') {
        const reason = `connection ${state}`;
        fail(attempt, { reason, message: 'printerView.streamConnectionFailed', cause: 'ice_failed' });
      }
    }
  }

  async function connect(attempt: Attempt, mode: LiveStreamStartMode): Promise<void> {
    let cause = 'request_failed';
    try {
      await untilStopped();
      if (current !== attempt) return;
      // Never aborted: without its id the stream could not be stopped.
      const streamId = await service.requestStream(serial);
      if (current !== attempt) {
        stopWatching(streamId);
        return;
      }
      attempt.streamId = streamId;
      show({ state: 'connecting' });
      cause = 'turn_failed';
      const servers = await service.getTurnServers(streamId);
      if (current !== attempt) return;
      cause = 'offer_failed';
      const iceServers = servers.map(({ turn_server_uris: urls, username, password: credential }) => ({
        urls,
        username,
        credential,
      }));
      attempt.connection = openConnection(iceServers, mode === 'retry', {
        onStream(stream) {
          attempt.stream = stream;
          showWhenReady(attempt);
        },
        onCandidate(candidate) {
          if (current === attempt) void service.sendIceCandidate(streamId, candidate).catch(() => {}); // others may do
        },
        onState: (state) => follow(attempt, streamId, state),
      });
      const sdp = await attempt.connection.createOffer();
      if (current !== attempt) return;
      await service.sendOffer(streamId, sdp);
      if (current === attempt) poll(attempt, streamId);
    } catch (error) {
      if (service.isAuthFailure(error)) {
        refuse(attempt, 'Live stream unauthorised');
        return;
      }
      fail(attempt, {
        reason: `start() failed: ${errorText(error)}`,
        message: 'printerView.streamStartFailed',
        cause,
        isExpected: classifyRestFailure(error) === 'network',
        context: restFailureDetail(error),
      });
    }
  }

  return {
    getState: store.getState,
    getInitialState: store.getInitialState,
    subscribe: store.subscribe,

    start(mode: LiveStreamStartMode): void {
      if (current) release(current);
      const attempt: Attempt = { streamId: null, connection: null, stream: null, isConnected: false, timers: [] };
      current = attempt;
      show({ state: 'requesting' });
      const timeOut = () =>
        fail(attempt, {
          reason: `no ICE connection after ${CONNECT_TIMEOUT_MS}ms`,
          message: 'printerView.streamTimedOut',
          cause: 'connect_timeout',
          isExpected: true,
        });
      attempt.timers.push(setTimeout(timeOut, CONNECT_TIMEOUT_MS));
      void connect(attempt, mode);
    },

    stop(): void {
      if (current) release(current);
      if (store.getState().state !== 'idle') show({ state: 'idle' });
    },

    markFirstFrame(): void {
      const state = store.getState();
      if (state.state === 'streaming' && !state.isShown) show({ ...state, isShown: true });
    },
  };
}
