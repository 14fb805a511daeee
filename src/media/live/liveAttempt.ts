/*
 * Runs one attempt from the request for a stream to its end. It asks the service for a stream and
 * its servers, opens the connection, sends the offer, then polls for the answer and the candidates
 * until ICE connects; from there heartbeats and checks of the picture take the place of the
 * polling. The closures share the variables at the top of beginAttempt, and isReleased is the one
 * that ends the work: it is looked at again after awaits, as a release can come in between. The
 * end is told through onEnd, at most once.
 */
import { errorText } from '../../lib/errorText';
import type { ConnectionStat, LiveConnection, OpenLiveConnection, VideoStream } from '../../platform/liveVideoTypes';
import { classifyRestFailure, restFailureDetail } from '../../session/restFailure';
import * as service from '../../skyhub/liveStreams';
import { type CameraWait, markWait, PHASE_FAILURES, type WaitFailure } from './cameraStats';
import { candidateKind, candidatePairStates, framesDecoded, selectedPair } from './connectionStats';
import { stopWatching, untilStopped } from './stopWatching';

const POLL_MS = 500;
/**
 * The opening poll is tick 1, so with 500 ms between polls the status is first asked for at tick
 * 4, about 1500 ms later, then at tick 8 and so on.
 */
const POLLS_PER_STATUS = 4;
const CONNECT_TIMEOUT_MS = 45_000;
const HEARTBEAT_MS = 60_000;
const LIVE_CHECK_MS = 5000;
/** A picture that stands still for so many checks is not live. */
const FROZEN_CHECKS = 2;

export type LiveStreamErrorKey =
  'printerView.streamStartFailed' | 'printerView.streamConnectionFailed' | 'printerView.streamTimedOut';

/** Why an attempt is over, unless the user has left. */
export type AttemptEnd =
  | {
      how: 'failed';
      /**
       * For the log and the failure report; the user gets the message instead.
       */
      reason: string;
      message: LiveStreamErrorKey;
      cause: WaitFailure;
      isExpected?: boolean;
      context?: object;
    }
  /** Nobody is signed in, or he may not watch. */
  | { how: 'refused'; reason: string }
  /** A picture that was there is gone. */
  | { how: 'ended'; reason: string };

interface AttemptOptions {
  serial: string;
  usesAllNetworks: boolean;
  openConnection: OpenLiveConnection;
  /**
   * The attempt only writes into it; closing it is left to the owner.
   */
  wait: CameraWait;
  log: (message: string) => void;
  onConnecting: () => void;
  onStreaming: (stream: VideoStream) => void;
  onEnd: (end: AttemptEnd) => void;
}

export interface LiveAttempt {
  /** What is still being read of the connection, for the statistics. */
  readonly pendingStats: Promise<unknown>;
  /** Ends it without a word to the user. What comes late for it changes nothing. */
  release: () => void;
}

/** One try to see a printer's camera: finds the way to it, and keeps it filming until the release. */
export function beginAttempt({
  serial,
  usesAllNetworks,
  openConnection,
  wait,
  log,
  onConnecting,
  onStreaming,
  onEnd,
}: AttemptOptions): LiveAttempt {
  // Null until the service has given the id. A release before that has nothing to stop and leaves
  // it to connect.
  let streamId: string | null = null;
  let connection: LiveConnection | null = null;
  let stream: VideoStream | null = null;
  let isConnected = false;
  let isReleased = false;
  let pendingStats: Promise<unknown> = Promise.resolve();
  let timers: ReturnType<typeof setInterval>[] = [];

  function stopTimers(): void {
    // The connect timeout is in this list too; clearInterval clears it as well.
    timers.forEach((timer) => clearInterval(timer));
    timers = [];
  }

  // No stop is needed where the service has ended the stream itself or has refused the user.
  function release(isStopNeeded = true): void {
    if (isReleased) return;
    // Set before the connection is closed, so that events set off by the closing find the attempt
    // over.
    isReleased = true;
    stopTimers();
    connection?.close();
    if (streamId !== null && isStopNeeded) stopWatching(streamId);
  }

  function finish(end: AttemptEnd, isStreamOver = false): void {
    if (isReleased) return;
    // Has to start before release closes the connection, and before onEnd, whose receiver picks up
    // pendingStats.
    if (!isConnected) readStats((stats) => (wait.pairStates = candidatePairStates(stats)));
    release(!isStreamOver && end.how !== 'refused');
    onEnd(end);
  }

  function readStats(take: (stats: ConnectionStat[]) => unknown): void {
    if (connection) pendingStats = connection.readStats().then(take, () => {}); // the event does without them
  }

  /** Does its work again and again, and never twice at a time. Gives what does it at once, too. */
  function every(ms: number, work: () => Promise<void>): () => void {
    let isBusy = false;
    const run = () => {
      // A tick that falls into a run still going is dropped, not queued.
      if (isBusy || isReleased) return;
      isBusy = true;
      void work()
        .catch((error: unknown) => {
          if (service.isAuthFailure(error)) finish({ how: 'refused', reason: 'Live stream unauthorised' });
          // anything else may work the next time
        })
        .finally(() => {
          isBusy = false;
        });
    };
    timers.push(setInterval(run, ms));
    return run;
  }

  /** Why the service has ended the stream; null while it has not. */
  async function readEnd(id: string): Promise<string | null> {
    const { status, termination_reason: why } = await service.getStreamStatus(id);
    if (!service.isTerminalStreamStatus(status)) return null;
    // Stored before the caller finishes the attempt, so that the event of a wait still open
    // carries it.
    wait.terminationReason = why ?? null;
    return `backend reports ${status}: ${why ?? 'no reason'}`;
  }

  /** Fetches the printer's answer, then its addresses, until the connection stands. */
  function poll(id: string, to: LiveConnection): void {
    const known = new Set<string>();
    let hasAnswer = false;
    const pollNow = every(POLL_MS, async () => {
      wait.pollTicks += 1;
      if (wait.pollTicks % POLLS_PER_STATUS === 0) {
        const reason = await readEnd(id);
        if (reason !== null) {
          const message = 'printerView.streamStartFailed';
          finish({ how: 'failed', reason, message, cause: 'backend_terminated' }, true);
          return;
        }
      }
      if (!hasAnswer) {
        const answer = await service.getAnswer(id);
        // No answer yet is not a failure: the next tick asks again, until the connect timeout.
        if (!answer || isReleased) return;
        hasAnswer = true;
        markWait(wait, 'answerReceived');
        try {
          await to.takeAnswer(answer);
        } catch (error) {
          const reason = `setRemoteDescription failed: ${errorText(error)}`;
          const message = 'printerView.streamConnectionFailed';
          finish({ how: 'failed', reason, message, cause: 'answer_apply_failed' });
          return;
        }
        markWait(wait, 'answerApplied');
      }
      // Reached only with the answer applied, as a WebRTC connection takes no remote candidates
      // before it has its remote description.
      for (const candidate of await service.getIceCandidates(id)) {
        if (isReleased) return;
        // A later poll can bring the same candidate again; it is added and counted once.
        if (known.has(candidate.candidate)) continue;
        known.add(candidate.candidate);
        await to.addCandidate(candidate);
        wait.remoteKinds.push(candidateKind(candidate.candidate));
        markWait(wait, 'firstRemoteCandidate');
      }
    });
    pollNow();
  }

  /** Keeps the printer filming, and notices when its picture has died. */
  function keepAlive(id: string, from: LiveConnection): void {
    // The call at the end sends the first heartbeat now instead of after a minute.
    every(HEARTBEAT_MS, () => service.registerHeartbeat(id))();
    let frames: number | null = null;
    let stillChecks = 0;
    every(LIVE_CHECK_MS, async () => {
      const seen = framesDecoded(await from.readStats());
      // After a count of 200, readings of 250, 250 and 250 give 0, 1 and 2, and the last one ends
      // the stream. A changed count or a null starts again from 0.
      stillChecks = seen !== null && seen === frames ? stillChecks + 1 : 0;
      frames = seen;
      if (stillChecks >= FROZEN_CHECKS) {
        finish({ how: 'ended', reason: 'the picture stands still' });
        return;
      }
      const reason = await readEnd(id);
      if (reason !== null) finish({ how: 'ended', reason }, true);
    });
  }

  // The track and the ICE connection can come in either order; the later of the two gets through.
  function showWhenReady(): void {
    if (stream && isConnected && !isReleased) onStreaming(stream);
  }

  function loseConnection(state: string, reason: string): void {
    if (isConnected) finish({ how: 'ended', reason });
    // before it ever stood, a connection can still find its way
    else if (state === 'disconnected') log(`${reason} before connecting, waiting`);
    else finish({ how: 'failed', reason, message: 'printerView.streamConnectionFailed', cause: 'connection_lost' });
  }

  function followIce(id: string, state: string): void {
    // A state told before openConnection has returned is dropped, since connection is not set yet.
    if (isReleased || !connection) return;
    log(`ICE connection state: ${state}`);
    wait.iceStates.push(state);
    if (state === 'failed') {
      const message = 'printerView.streamConnectionFailed';
      finish({ how: 'failed', reason: `ice ${state}`, message, cause: 'ice_failed' });
    } else if (state === 'disconnected' || state === 'closed') loseConnection(state, `ice ${state}`);
    else if ((state === 'connected' || state === 'completed') && !isConnected) {
      isConnected = true;
      markWait(wait, 'iceConnected');
      // Has to come before showWhenReady: onStreaming makes the owner pick up pendingStats for the
      // event.
      readStats((stats) => (wait.pair = selectedPair(stats)));
      // Ends the polling and the connect timeout. After keepAlive it would stop the heartbeats as
      // well.
      stopTimers();
      keepAlive(id, connection);
      showWhenReady();
    }
  }

  async function connect(): Promise<void> {
    await untilStopped();
    if (isReleased) return;
    // Never aborted: without its id the stream could not be stopped.
    const id = await service.requestStream(serial);
    markWait(wait, 'requestDone');
    if (isReleased) {
      // The release had no id to stop, so it is done here.
      stopWatching(id);
      return;
    }
    streamId = id;
    onConnecting();
    const servers = await service.getTurnServers(id);
    if (isReleased) return;
    markWait(wait, 'turnDone');
    const iceServers = servers.map(({ turn_server_uris: urls, username, password: credential }) => ({
      urls,
      username,
      credential,
    }));
    const opened = openConnection(iceServers, usesAllNetworks, {
      onStream(received) {
        if (isReleased) return;
        stream = received;
        markWait(wait, 'track');
        log('remote track received');
        showWhenReady();
      },
      onCandidate(candidate) {
        if (isReleased) return;
        if (!candidate) {
          markWait(wait, 'localGatheringComplete');
          return;
        }
        wait.localKinds.push(candidateKind(candidate.candidate));
        void service.sendIceCandidate(id, candidate).catch(() => {}); // others may do
      },
      onIceState: (state) => followIce(id, state),
      onConnectionState(state) {
        const isLost = ['failed', 'disconnected', 'closed'].includes(state);
        // This and the ICE state can tell of the same loss; once the first has finished the
        // attempt, the second is ignored.
        if (isLost && !isReleased) loseConnection(state, `peer connection ${state}`);
      },
    });
    connection = opened;
    markWait(wait, 'pcCreated');
    const sdp = await opened.createOffer();
    if (isReleased) return;
    markWait(wait, 'offerCreated');
    await service.sendOffer(id, sdp);
    if (isReleased) return;
    markWait(wait, 'offerSent');
    poll(id, opened);
  }

  const giveUp = () =>
    finish({
      how: 'failed',
      reason: `no ICE connection after ${CONNECT_TIMEOUT_MS}ms`,
      message: 'printerView.streamTimedOut',
      cause: 'connect_timeout',
      isExpected: true,
    });
  // Runs from the very start, so the time for the request and the servers counts towards the 45 s.
  timers.push(setTimeout(giveUp, CONNECT_TIMEOUT_MS));
  // Steps that were under way at a release can still fail and land here; finish then ignores them.
  connect().catch((error: unknown) => {
    if (service.isAuthFailure(error)) {
      finish({ how: 'refused', reason: 'Live stream unauthorised' });
      return;
    }
    // The phase gives the cause: when sendOffer throws, turnDone has set it to offer, which makes
    // offer_failed.
    finish({
      how: 'failed',
      reason: `start() failed: ${errorText(error)}`,
      message: 'printerView.streamStartFailed',
      cause: PHASE_FAILURES[wait.phase],
      isExpected: classifyRestFailure(error) === 'network',
      context: restFailureDetail(error),
    });
  });

  return {
    // A getter, because readStats replaces the promise; a plain property would keep the first one,
    // which is already resolved.
    get pendingStats() {
      return pendingStats;
    },
    // Keeps isStopNeeded from the owner, whose release stops the stream whenever there is an id.
    release: () => release(),
  };
}
