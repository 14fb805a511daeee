/*
 * Drives a whole live stream against a mocked service and a connection whose events the tests fire
 * by hand. Fake timers make time exact, so the figures in the events can be checked to the
 * millisecond. The mocked calls answer at once unless a test replaces them, so pass(0) carries a
 * start as far as the first poll. From there a test fires device events and lets time pass, and
 * stop closes the visit and sends its event.
 */
import type { LiveConnectionEvents } from '../../platform/liveVideoTypes';
import { HttpError } from '../../lib/http';
import * as service from '../../skyhub/liveStreams';
import { reportUserFacingFailure } from '../../telemetry/failureReport';
import { clearStats, getAnalyticsStats } from '../../telemetry/stats';
import type { LiveStreamStartMode } from './cameraStats';
import { createLiveStream, type LiveStream } from './liveStream';

// The real module fills in what is not listed, so isAuthFailure and isTerminalStreamStatus judge
// as they do in the app.
jest.mock('../../skyhub/liveStreams', () => ({
  ...jest.requireActual<object>('../../skyhub/liveStreams'),
  requestStream: jest.fn(),
  getTurnServers: jest.fn(async () => []),
  sendOffer: jest.fn(async () => {}),
  getAnswer: jest.fn(async () => ({ type: 'answer', sdp: 'sdp' })),
  sendIceCandidate: jest.fn(async () => {}),
  getIceCandidates: jest.fn(async () => [{ candidate: 'candidate:1 1 UDP 1 10.0.0.2 9 typ host' }]),
  getStreamStatus: jest.fn(async () => ({ status: 'STREAMING' })),
  registerHeartbeat: jest.fn(async () => {}),
  stopStream: jest.fn(async () => {}),
}));
jest.mock('../../telemetry/failureReport');

/**
 * The relay is on the far side only, so a relay of true shows that both ends are looked at.
 */
const PAIR = [
  { id: 'pair', type: 'candidate-pair', nominated: true, localCandidateId: 'mine', remoteCandidateId: 'theirs' },
  { id: 'mine', type: 'local-candidate', candidateType: 'srflx' },
  { id: 'theirs', type: 'remote-candidate', candidateType: 'relay' },
];

/** The device's side of the connection, in the test's hands. */
let device: LiveConnectionEvents & { isClosed: boolean; frames: number; isFrozen: boolean };
let requests: number;
let stream: LiveStream;

/**
 * Runs the timers that fall due and lets promises settle between them; 0 is enough to get through
 * a chain of mocks.
 */
const pass = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const start = (mode: LiveStreamStartMode) =>
  stream.start(mode, { serial: 'CIEL-1', printerType: 'cielo', firmwareVersion: '1.2' });
const sent = (name: string) => getAnalyticsStats().find((event) => event.name === name);
const state = () => stream.getState().state;

/**
 * The track alone shows nothing yet; the ICE state after it completes the pair.
 */
function showPicture() {
  device.onStream({ id: 'video' });
  device.onIceState('connected');
}

beforeEach(() => {
  jest.useFakeTimers();
  // Clears the calls but keeps the implementations, so requestStream, which some tests replace, is
  // set anew below.
  jest.clearAllMocks();
  clearStats();
  jest.spyOn(console, 'log').mockImplementation(() => {});
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  requests = 0;
  jest.mocked(service.requestStream).mockImplementation(async () => `stream-${(requests += 1)}`);
  stream = createLiveStream({
    isInBackground: () => false,
    openConnection(_servers, _usesAllNetworks, events) {
      const opened = { ...events, isClosed: false, frames: 0, isFrozen: false };
      // The same object that readStats and close use, so a flag set through device acts on that
      // connection. The next attempt gets a new one.
      device = opened;
      return {
        createOffer: async () => 'offer',
        takeAnswer: async () => {},
        addCandidate: async () => {},
        async readStats() {
          // Frames grow with each reading, not with time, so two readings differ unless the
          // picture is frozen.
          if (!opened.isFrozen) opened.frames += 50;
          return [...PAIR, { type: 'inbound-rtp', framesDecoded: opened.frames }];
        },
        close: () => {
          opened.isClosed = true;
        },
      };
    },
  });
});
afterEach(async () => {
  stream.stop('left_tab');
  // Outlasts the 1 s and 5 s that the statistics may wait, so a timer still there afterwards was
  // not cleaned up.
  await pass(10_000);
  expect(jest.getTimerCount()).toBe(0);
  jest.useRealTimers();
});

test('tells how long the user waited, phase by phase, and how his visit went', async () => {
  start('auto');
  await pass(0);
  device.onCandidate({ candidate: 'candidate:1 1 UDP 1 10.0.0.1 9 typ host' });
  device.onIceState('checking');
  await pass(3000);
  start('retry');
  await pass(0);
  device.onIceState('checking');
  await pass(2000);
  showPicture();
  expect(state()).toBe('streaming');
  await pass(400);
  expect(sent('Live Cam Wait')?.count).toBe(1); // the first picture still belongs to the second
  stream.markFirstFrame();
  await pass(0);
  // 3000 ms of the first attempt and 2000 ms of this one make wait_so_far_ms 5000. The frame 400
  // ms later gives first_frame_ms 2400 and leaves duration_ms at 2000. Several polls brought the
  // same candidate, which counts once.
  expect(sent('Live Cam Wait')?.lastProperties).toMatchObject({
    serial: 'CIEL-1',
    outcome: 'streaming',
    duration_ms: 2000,
    attempt_in_visit: 2,
    wait_so_far_ms: 5000,
    trigger: 'retry',
    phase_at_end: 'ice',
    first_frame_ms: 2400,
    ice_states: 'checking>connected',
    remote_candidate_kinds: 'host/udp:1',
    candidate_type: 'srflx',
    relay: true,
  });
  await pass(60_000 - 400);
  stream.stop('left_tab');
  // The stream ran from 5000 to 65,000 ms, with the 400 ms before the first frame included. No
  // time has to pass after stop, as this event is sent within the call.
  expect(sent('Live Cam Visit')?.lastProperties).toMatchObject({
    total_ms: 65_000,
    wait_ms: 5000,
    stream_ms: 60_000,
    attempts: 2,
    ever_streamed: true,
    stream_losses: 0,
    end_reason: 'left_tab',
  });
});

test.each([
  ['in use', new HttpError({ url: '/' }, { status: 409 }), 'request_failed', 'error'],
  ['without a network', new HttpError({ url: '/' }, { code: 'network' }), 'request_failed', 'warning'],
])('a camera that is %s says that it did not start', async (_why, error, cause, level) => {
  jest.mocked(service.requestStream).mockRejectedValue(error);
  start('auto');
  await pass(2000);
  expect(stream.getState()).toEqual({ state: 'error', message: 'printerView.streamStartFailed' });
  expect(reportUserFacingFailure).toHaveBeenCalledTimes(1);
  const report = jest.mocked(reportUserFacingFailure).mock.calls[0]![0];
  // The phase can be in the report only because it takes its figures from the first closing of the
  // wait.
  expect(report).toMatchObject({ cause, level, context: { phase_at_end: 'request', fail_reason: cause } });
});

test('who may not watch is told no more than that, and nobody else', async () => {
  jest.mocked(service.requestStream).mockRejectedValue(new HttpError({ url: '/' }, { status: 403 }));
  start('auto');
  await pass(2000);
  expect(state()).toBe('error');
  expect(reportUserFacingFailure).not.toHaveBeenCalled();
  expect(sent('Live Cam Wait')?.lastProperties).toMatchObject({ fail_reason: 'unauthorised' });
});

test('a stream that was asked for is stopped as soon as its id is known', async () => {
  let answer = (_id: string) => {};
  // Holds the request open, so that the stop comes before there is an id.
  jest.mocked(service.requestStream).mockReturnValue(new Promise((resolve) => (answer = resolve)));
  start('auto');
  await pass(0);
  stream.stop('left_tab');
  expect(service.stopStream).not.toHaveBeenCalled();
  answer('late');
  await pass(0);
  expect(service.stopStream).toHaveBeenCalledWith('late');
  expect(state()).toBe('idle');
});

test('a way that never opens is given up after a while; one that opens late is taken', async () => {
  start('auto');
  await pass(1000);
  // Before the first connection this is only logged. The picture comes at 31 s, still within the
  // 45 s.
  device.onIceState('disconnected');
  await pass(30_000);
  showPicture();
  expect(state()).toBe('streaming');
  // Replaces the streaming attempt. Nothing connects the new one, so it runs into its timeout.
  start('auto');
  await pass(45_000);
  expect(stream.getState()).toEqual({ state: 'error', message: 'printerView.streamTimedOut' });
  expect(device.isClosed).toBe(true);
});

test('ends when the picture stands still, is lost or was ended by the printer', async () => {
  const open = async () => {
    start('resume');
    await pass(0);
    showPicture();
  };
  await open();
  await pass(20_000);
  expect(state()).toBe('streaming');
  device.isFrozen = true;
  // The checks come every 5 s: the one at 25 s is the first to find an unchanged count, and the
  // one at 30 s is the second, which ends the stream.
  await pass(15_000);
  expect(state()).toBe('ended');

  await open();
  device.onIceState('disconnected');
  expect(state()).toBe('ended');
  // One stop for the frozen picture and one for the lost connection; the end told by the service
  // below adds none.
  expect(service.stopStream).toHaveBeenCalledTimes(2);

  await open();
  // Polling is over once ICE has connected, so it is the live check after 5 s that uses up this
  // single answer.
  jest.mocked(service.getStreamStatus).mockResolvedValueOnce({ status: 'ENDED', termination_reason: 'camera off' });
  await pass(5000);
  expect(state()).toBe('ended');
  expect(service.stopStream).toHaveBeenCalledTimes(2);
  stream.stop('left_screen');
  expect(sent('Live Cam Visit')?.lastProperties).toMatchObject({
    attempts: 3,
    stream_losses: 3,
    last_loss_reason: 'backend reports ENDED: camera off',
  });
});
