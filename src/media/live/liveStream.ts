/*
 * Holds the state of one camera for the screen, and ties each attempt to its statistics. A start
 * opens a visit if there is none and replaces the attempt under way; a stop ends both. Whatever
 * ends an attempt goes through release, which closes the wait and frees the connection. A failure
 * or a lost picture leaves the visit open, so a later start counts as its next attempt.
 */
import { createStore } from 'zustand/vanilla';

import type { OpenLiveConnection, VideoStream } from '../../platform/liveVideoTypes';
import { webrtcLog } from '../../telemetry/appLog';
import { reportUserFacingFailure } from '../../telemetry/failureReport';
import { formatProperties } from '../formatProperties';
import type { MediaLoadContext } from '../mediaLoad';
import {
  type CameraVisit,
  type CameraWait,
  endStreaming,
  endVisit,
  endWait,
  type LeaveReason,
  type LiveStreamStartMode,
  markWait,
  openVisit,
  openWait,
  type WaitOutcome,
} from './cameraStats';
import { type AttemptEnd, beginAttempt, type LiveAttempt, type LiveStreamErrorKey } from './liveAttempt';

/** The statistics wait so long for what a connection tells of itself, and for the first picture. */
const STATS_WAIT_MS = 1000;
const FIRST_FRAME_WAIT_MS = 5000;

export type LiveStreamState =
  | { state: 'idle' | 'requesting' | 'connecting' | 'ended' }
  | { state: 'streaming'; stream: VideoStream; isShown: boolean }
  | { state: 'error'; message: LiveStreamErrorKey };

/** The attempt under way, with its statistics. */
interface Current {
  attempt: LiveAttempt;
  wait: CameraWait;
  /**
   * Settled by the first picture or by the release, whichever comes first.
   */
  firstFrame: { seen: Promise<void>; settle: () => void };
}

interface LiveStreamOptions {
  openConnection: OpenLiveConnection;
  isInBackground: () => boolean;
}

export type LiveStream = ReturnType<typeof createLiveStream>;

let streamCount = 0;

/** The camera of one printer. It films while somebody watches, and no longer. */
export function createLiveStream({ openConnection, isInBackground }: LiveStreamOptions) {
  const store = createStore<LiveStreamState>(() => ({ state: 'idle' }));
  // Replaces the whole state; merging would leave the stream or message of the former one behind.
  const show = (state: LiveStreamState) => store.setState(state, true);
  const number = (streamCount += 1);
  const log = (message: string) => webrtcLog.log(`#${number} ${message}`);
  let visit: CameraVisit | null = null;
  let current: Current | null = null;

  /** Closes the wait, if it is still open, and gives what its event says. */
  async function close({ wait, attempt, firstFrame }: Current, outcome: WaitOutcome) {
    // Has to be read before endWait, which sets endedAt at once. It keeps a second closing out of
    // the log.
    const isOpen = wait.endedAt === null;
    const stats = { settled: attempt.pendingStats, maxMs: STATS_WAIT_MS };
    const picture = outcome.outcome === 'streaming' && { settled: firstFrame.seen, maxMs: FIRST_FRAME_WAIT_MS };
    const properties = await endWait(wait, outcome, stats, ...(picture ? [picture] : []));
    if (isOpen) log(`wait ${formatProperties(properties)}`);
    return properties;
  }

  function release(outcome: WaitOutcome): void {
    if (!current) return;
    const released = current;
    // Cleared first, so that whatever the steps below set off finds no attempt under way.
    current = null;
    void close(released, outcome);
    // Lets a streaming event that still waits for its first picture go out now instead of after 5
    // s.
    released.firstFrame.settle();
    endStreaming(released.wait.visit);
    // Does nothing more where the attempt has told of its end itself, as it was released before
    // that.
    released.attempt.release();
  }

  function finish(end: AttemptEnd): void {
    if (!current) return;
    const { how, reason } = end;
    webrtcLog[how === 'ended' ? 'log' : 'warn'](`#${number} ${how}: ${reason}`);
    if (how === 'ended') {
      current.wait.visit.losses.push(reason);
      // This outcome counts only if the wait is still open, as when ICE had connected but no track
      // had come.
      release({ outcome: 'failed', failReason: 'connection_lost' });
      show({ state: 'ended' });
    } else if (how === 'refused') {
      release({ outcome: 'failed', failReason: 'unauthorised' });
      show({ state: 'error', message: 'printerView.streamStartFailed' });
    } else {
      // Has to come before release: the first closing gives the full figures, a second one only
      // those about the visit.
      void report(end, close(current, { outcome: 'failed', failReason: end.cause }));
      release({ outcome: 'failed', failReason: end.cause });
      show({ state: 'error', message: end.message });
    }
  }

  async function report(failure: Extract<AttemptEnd, { how: 'failed' }>, statistics: Promise<object>): Promise<void> {
    // Read before the await, as the app can go to the background or come back while the statistics
    // settle.
    const isBackgrounded = isInBackground();
    const { cause, isExpected, context, reason } = failure;
    reportUserFacingFailure({
      area: 'live-cam',
      op: 'stream',
      cause,
      level: isExpected || isBackgrounded ? 'warning' : 'error',
      surface: 'toast',
      tags: { 'app.backgrounded': isBackgrounded },
      context: { ...(await statistics), ...context, reason },
    });
  }

  return {
    getState: store.getState,
    getInitialState: store.getInitialState,
    subscribe: store.subscribe,

    start(mode: LiveStreamStartMode, context: MediaLoadContext): void {
      release({ outcome: 'abandoned', endReason: 'restarted' });
      // The context of the first start holds for the whole visit; that of a later one is not used
      // until a stop has come between.
      visit ??= openVisit(context);
      const wait = openWait(visit, mode);
      const { serial } = visit.context;
      log(`start(${serial})`);
      show({ state: 'requesting' });
      const attempt = beginAttempt({
        serial,
        usesAllNetworks: mode === 'retry',
        openConnection,
        wait,
        log,
        onConnecting: () => show({ state: 'connecting' }),
        onStreaming(stream) {
          // Ends the wait but keeps current, since the attempt goes on filming.
          if (current) void close(current, { outcome: 'streaming' });
          show({ state: 'streaming', stream, isShown: false });
        },
        onEnd: finish,
      });
      // Set in time for the callbacks: the attempt awaits before its first step, so none of them
      // can come before beginAttempt has returned.
      current = { attempt, wait, firstFrame: createSignal() };
    },

    stop(reason: LeaveReason): void {
      // Has to come before endVisit, so that an open wait and the running stream time are in the
      // visit's sums.
      release({ outcome: 'abandoned', endReason: reason });
      if (visit) log(`visit ${formatProperties(endVisit(visit, reason))}`);
      visit = null;
      if (store.getState().state !== 'idle') show({ state: 'idle' });
    },

    markFirstFrame(): void {
      const state = store.getState();
      if (!current || state.state !== 'streaming' || state.isShown) return;
      // A frame that comes after the 5 s finds the event already sent, and then changes only what
      // the screen shows.
      markWait(current.wait, 'firstFrame');
      current.firstFrame.settle();
      show({ ...state, isShown: true });
    },
  };
}

function createSignal() {
  let settle = () => {};
  // The executor runs at once, so settle is already the promise's own when it is returned.
  const seen = new Promise<void>((resolve) => {
    settle = resolve;
  });
  return { seen, settle };
}
