/*
 * Keeps the figures of a camera visit and of its attempts, and sends an analytics event when a
 * wait or a visit closes. A visit is opened first, and a wait opened on it counts itself there;
 * the attempt then writes marks, candidate kinds and ICE states straight into the wait. Closing a
 * wait adds its time to the visit, so the last wait has to be closed before the visit is. The
 * objects are plain and shared: callers change them in place, and an event takes its values when
 * it is built.
 */
import { inTime } from '../../lib/inTime';
import { getNetworkState } from '../../platform/network';
import { AnalyticsEvent, trackEvent } from '../../telemetry/analytics';
import type { MediaLoadContext } from '../mediaLoad';
import { type SelectedPair, tally } from './connectionStats';

export type LiveStreamStartMode = 'auto' | 'retry' | 'resume';
export type LeaveReason = 'left_tab' | 'left_screen' | 'printer_changed';

/** One stay on the camera, with all its attempts. */
export interface CameraVisit {
  readonly context: MediaLoadContext;
  networkType: string | null;
  readonly startedAt: number;
  /**
   * Sum over the closed waits; one that is still open is not in it.
   */
  waitMs: number;
  streamMs: number;
  attempts: number;
  everStreamed: boolean;
  /** Why streams were lost that had been there. */
  losses: string[];
  /**
   * When the running stretch of picture began; null means that no stream time is running.
   */
  streamingSince: number | null;
}

type Phase = 'request' | 'turn' | 'offer' | 'answer' | 'ice';
type WaitMark =
  | 'requestDone'
  | 'turnDone'
  | 'pcCreated'
  | 'offerCreated'
  | 'offerSent'
  | 'answerReceived'
  | 'answerApplied'
  | 'firstRemoteCandidate'
  | 'localGatheringComplete'
  | 'iceConnected'
  | 'track'
  | 'firstFrame';

/**
 * A mark without an entry leaves the phase alone: offerSent sets it to answer, answerReceived
 * keeps it there, and answerApplied moves it on to ice.
 */
const PHASE_AFTER: { [Mark in WaitMark]?: Phase } = {
  requestDone: 'turn',
  turnDone: 'offer',
  offerSent: 'answer',
  answerApplied: 'ice',
};

/** What fails in a phase, unless more is known. */
export const PHASE_FAILURES = {
  request: 'request_failed',
  turn: 'turn_failed',
  offer: 'offer_failed',
  answer: 'answer_apply_failed',
  ice: 'ice_failed',
} as const;

export type WaitFailure =
  (typeof PHASE_FAILURES)[Phase] | 'connect_timeout' | 'backend_terminated' | 'connection_lost' | 'unauthorised';

export type WaitOutcome =
  | { outcome: 'streaming' }
  | { outcome: 'failed'; failReason: WaitFailure }
  | { outcome: 'abandoned'; endReason: LeaveReason | 'restarted' };

/** One attempt to see the picture. */
export interface CameraWait {
  readonly visit: CameraVisit;
  readonly startedAt: number;
  readonly trigger: LiveStreamStartMode;
  readonly attemptInVisit: number;
  /**
   * The step being worked on, not the last one done, so it can pick the failure from
   * PHASE_FAILURES.
   */
  phase: Phase;
  marks: Partial<Record<WaitMark, number>>;
  remoteKinds: string[];
  localKinds: string[];
  pollTicks: number;
  iceStates: string[];
  pair: SelectedPair | null;
  pairStates: string | null;
  terminationReason: string | null;
  /**
   * Null while the wait is open. The first outcome sets it, and later ones change nothing.
   */
  endedAt: number | null;
}

type Properties = Record<string, string | number | boolean | null>;

export function openVisit(context: MediaLoadContext): CameraVisit {
  const visit: CameraVisit = {
    context,
    networkType: null,
    startedAt: Date.now(),
    waitMs: 0,
    streamMs: 0,
    attempts: 0,
    everStreamed: false,
    losses: [],
    streamingSince: null,
  };
  // Not awaited, so the visit opens at once; an event built before the type is known says null.
  getNetworkState().then(
    ({ type }) => {
      visit.networkType = type;
    },
    () => {}, // the event does without it
  );
  return visit;
}

export function openWait(visit: CameraVisit, trigger: LiveStreamStartMode): CameraWait {
  // Raised before it is copied, so the first wait of a visit is number 1.
  visit.attempts += 1;
  return {
    visit,
    startedAt: Date.now(),
    trigger,
    attemptInVisit: visit.attempts,
    phase: 'request',
    marks: {},
    remoteKinds: [],
    localKinds: [],
    pollTicks: 0,
    iceStates: [],
    pair: null,
    pairStates: null,
    terminationReason: null,
    endedAt: null,
  };
}

/** The first time counts. */
export function markWait(wait: CameraWait, mark: WaitMark): void {
  if (wait.marks[mark] !== undefined) return;
  wait.marks[mark] = Date.now();
  wait.phase = PHASE_AFTER[mark] ?? wait.phase;
}

/**
 * Closes the wait, and sends its event when all has settled that can still add to it. Gives what was sent; only who or
 * what it was about when the wait had been closed before.
 */
export async function endWait(wait: CameraWait, outcome: WaitOutcome, ...pending: Pending[]): Promise<Properties> {
  const { visit } = wait;
  if (wait.endedAt !== null) return about(visit);
  const now = Date.now();
  // All up to the await runs within the call itself. A caller that goes on at once finds the
  // visit's sums complete, and the time spent on pending is not counted as waiting.
  wait.endedAt = now;
  visit.waitMs += now - wait.startedAt;
  if (outcome.outcome === 'streaming') {
    visit.everStreamed = true;
    visit.streamingSince = now;
  }
  // All are awaited side by side, and the failure of one is swallowed so that the event still goes
  // out.
  await Promise.all(pending.map(({ settled, maxMs }) => inTime(settled, maxMs, () => {}).catch(() => {})));
  // Built only now, so that a first frame or a selected pair that came in meanwhile is in it.
  const properties = { ...about(visit), ...waitProperties(wait, outcome) };
  trackEvent(AnalyticsEvent.LiveCamWait, properties);
  return properties;
}

interface Pending {
  /**
   * Only its settling matters; the value is thrown away.
   */
  settled: Promise<unknown>;
  maxMs: number;
}

/**
 * Adds the running stretch to the sum and clears its start, so a second call adds nothing and
 * endVisit can call it again after a release has done so.
 */
export function endStreaming(visit: CameraVisit): void {
  if (visit.streamingSince === null) return;
  visit.streamMs += Date.now() - visit.streamingSince;
  visit.streamingSince = null;
}

export function endVisit(visit: CameraVisit, reason: LeaveReason): Properties {
  endStreaming(visit);
  const properties = {
    ...about(visit),
    total_ms: Date.now() - visit.startedAt,
    wait_ms: visit.waitMs,
    stream_ms: visit.streamMs,
    attempts: visit.attempts,
    ever_streamed: visit.everStreamed,
    stream_losses: visit.losses.length,
    last_loss_reason: visit.losses.at(-1) ?? null,
    end_reason: reason,
  };
  trackEvent(AnalyticsEvent.LiveCamVisit, properties);
  return properties;
}

function about({ context, networkType }: CameraVisit): Properties {
  return {
    serial: context.serial,
    printer_type: context.printerType,
    firmware_version: context.firmwareVersion ?? null,
    network_type: networkType,
  };
}

function waitProperties(wait: CameraWait, outcome: WaitOutcome): Properties {
  const { startedAt, marks } = wait;
  // Null when either step was not reached, which keeps it apart from a step that took 0 ms. With
  // answerApplied at 1200 and iceConnected at 1150, the difference of -50 becomes 0.
  const between = (from: number | undefined, to: number | undefined) =>
    // the way to the printer can stand before its answer is wholly read
    from === undefined || to === undefined ? null : Math.max(0, to - from);
  // The parts need not add up to duration_ms: gathering overlaps other steps, and the first frame
  // can follow the end of the wait, such as 2400 ms against a duration of 2000.
  return {
    duration_ms: (wait.endedAt ?? startedAt) - startedAt,
    outcome: outcome.outcome,
    phase_at_end: wait.phase,
    fail_reason: outcome.outcome === 'failed' ? outcome.failReason : null,
    backend_termination_reason: wait.terminationReason,
    end_reason: outcome.outcome === 'abandoned' ? outcome.endReason : null,
    trigger: wait.trigger,
    attempt_in_visit: wait.attemptInVisit,
    wait_so_far_ms: wait.visit.waitMs,
    request_ms: between(startedAt, marks.requestDone),
    turn_ms: between(marks.requestDone, marks.turnDone),
    offer_create_ms: between(marks.turnDone, marks.offerCreated),
    offer_send_ms: between(marks.offerCreated, marks.offerSent),
    answer_wait_ms: between(marks.offerSent, marks.answerReceived),
    answer_apply_ms: between(marks.answerReceived, marks.answerApplied),
    first_remote_candidate_ms: between(marks.answerApplied, marks.firstRemoteCandidate),
    local_gathering_ms: between(marks.pcCreated, marks.localGatheringComplete),
    ice_connect_ms: between(marks.answerApplied, marks.iceConnected),
    track_ms: between(startedAt, marks.track),
    first_frame_ms: between(startedAt, marks.firstFrame),
    remote_candidates: wait.remoteKinds.length,
    local_candidates: wait.localKinds.length,
    remote_candidate_kinds: tally(wait.remoteKinds),
    local_candidate_kinds: tally(wait.localKinds),
    pair_states: wait.pairStates,
    poll_ticks: wait.pollTicks,
    ice_states: wait.iceStates.join('>') || null,
    candidate_type: wait.pair?.candidateType ?? null,
    relay: wait.pair?.relay ?? null,
  };
}
