/*
 * Checks the rules that turn a printer's state, age, link and sensor facts into what a screen
 * shows. In the tables a row holds the arguments first and the expected result last, and the rows
 * sit on both sides of a limit or a precedence. Time is passed in, so no timers or hooks are
 * involved. `statusOf` feeds the three refine functions, and `actions` fills in a connected, ready
 * printer from which a row departs.
 */
import { makePrinter } from './makers';
import type { PrinterState } from './normalizedStatus';
import {
  type ActionCapabilitiesInput,
  computeActionCapabilities,
  computeIsLoadingFinishedPrint,
  computeIsOld,
  computeLiveness,
  computeOfflineCause,
  computeSource,
  refineConfirmationStatus,
  refineCoverStatus,
  refineNeedsUpdateStatus,
} from './printerModelDerivations';
import { SkyhubCameraStatusValues } from './wireTexts';

/**
 * Handed over in place of the `Date.now()` default, so an age is exact to the millisecond.
 */
const NOW = 1_000_000;
/**
 * The label is IDLE even for a state such as printing, so IDLE in a result means that the label
 * was left alone.
 */
const statusOf = (state: PrinterState) => ({ state, labelKey: 'IDLE' as const, online: state !== 'offline' });

// Both limits belong to the older side: 29_999 is live, 30_000 is already cached. A time 60
// seconds ahead gives a negative age and counts as live. NaN makes an invalid date, every
// comparison with it is false, and so it falls through to stale.
test.each([
  [29_999, 'live'],
  [30_000, 'cached'],
  [119_999, 'cached'],
  [120_000, 'stale'],
  [-60_000, 'live'],
  [NaN, 'stale'],
])('a status that is %p ms old is %s', (age, liveness) => {
  expect(computeLiveness('nats', new Date(NOW - age), NOW)).toBe(liveness);
});

test('nothing is known of a printer without a source or without an update', () => {
  // Even a date of this very moment does not help: the source is checked before an age is worked
  // out.
  expect(computeLiveness('none', new Date(NOW), NOW)).toBe('unknown');
  expect(computeLiveness('nats', null, NOW)).toBe('unknown');
});

// For nats a lost link is enough, even with a live status, while silence over an open link counts
// only for a state that is actively running. For skyhub the link is ignored and only stale is old.
test.each([
  ['a silent printer in the middle of a print', 'nats', 'stale', 'printing', true, true],
  ['a silent idle printer', 'nats', 'stale', 'ready', true, false],
  ['a silent paused printer', 'nats', 'stale', 'paused', true, false],
  ['a printer behind a lost link', 'nats', 'live', 'ready', false, true],
  ['an old REST record', 'skyhub', 'stale', 'ready', false, true],
  ['a new REST record', 'skyhub', 'cached', 'printing', false, false],
  ['a printer that went offline', 'nats', 'stale', 'offline', false, true],
] as const)('%s is shown with its age: %#', (_case, source, liveness, state, isConnected, isOld) => {
  expect(computeIsOld(source, liveness, state, isConnected)).toBe(isOld);
});

// The first argument decides alone when true, so the pair true and false would give skyhub as
// well.
test('the REST status of a REST-status model wins over realtime data', () => {
  expect([computeSource(true, true), computeSource(false, true), computeSource(false, false)]).toEqual([
    'skyhub',
    'nats',
    'none',
  ]);
});

// Only both blocks together mean network. With one of them the answer rests on the cloud alone, so
// row two gives printer and row three connection. A state other than offline has no cause, even
// with everything blocked.
test.each([
  ['offline', true, true, false, 'network'],
  ['offline', true, false, true, 'printer'],
  ['offline', false, true, false, 'connection'],
  ['ready', true, true, false, null],
] as const)(
  '%s with ports blocked %p, connect blocked %p, cloud reached %p: %p',
  (state, ports, connect, cloud, cause) => {
    expect(computeOfflineCause(state, ports, connect, cloud)).toBe(cause);
  },
);

// A known history is still awaited while its newest print differs from the last seen one; a null
// newest differs too, as when the history is empty. With no print seen there is nothing to
// compare, so waiting ends. Degraded ends it even when the history is unknown.
test.each([
  ['printing', false, null, null, false, false],
  ['finished', false, null, null, false, true],
  ['finished', false, null, null, true, false],
  ['finished', true, 'old', 'new', false, true],
  ['finished', true, null, 'new', false, true],
  ['finished', true, 'new', 'new', false, false],
  ['finished', true, 'old', null, false, false],
] as const)(
  '%s, history known %p with newest %p after seeing %p, degraded %p: still loading %p',
  (state, isKnown, newest, lastSeen, isDegraded, isLoading) => {
    expect(computeIsLoadingFinishedPrint(state, isKnown, newest, lastSeen, isDegraded)).toBe(isLoading);
  },
);

// Platform and tank together give the app label, either alone gives its own, and readiness counts
// only when neither asks. A missing mixer asks, a missing platform does not. The last three rows
// would ask for the platform or more, but their states return before any label is chosen.
test.each([
  ['ready', 'dirty', 'present', 'ready', 'CONFIRM BUILD PLATFORM'],
  ['ready', 'needs_confirmation', null, null, 'CONFIRM BUILD PLATFORM'],
  ['preprint', 'clean', 'missing', null, 'CONFIRM TANK'],
  ['ready', 'dirty', 'missing', null, 'CONFIRM IN APP'],
  ['ready', 'clean', 'present', 'needs_confirmation', 'CONFIRM ON PRINTER'],
  ['ready', 'remove_parts', 'unknown', 'ready', 'IDLE'],
  ['ready', 'missing', null, null, 'IDLE'],
  ['printing', 'dirty', 'missing', 'needs_confirmation', 'IDLE'],
  ['finished', 'dirty', null, null, 'IDLE'],
  ['maintenance', 'dirty', null, null, 'IDLE'],
] as const)('%s with platform %p, mixer %p and readiness %p asks: %s', (state, platform, mixer, readiness, label) => {
  const status = statusOf(state);
  const refined = refineConfirmationStatus(status, platform, mixer, readiness);
  // Compares the whole status, so a changed state or online flag would fail here, not just a wrong
  // label.
  expect(refined).toEqual({ ...status, labelKey: label });
});

// An idle state is replaced along with its label, while preprint, paused and finished keep the
// state and change only the label. The other states pass untouched. Null is not taken for open,
// since only a strict false counts.
test.each([
  ['ready', false, 'not_ready', 'COVER OPEN'],
  ['paused', false, 'paused', 'COVER OPEN'],
  ['finished', false, 'finished', 'COVER OPEN'],
  ['preprint', false, 'preprint', 'COVER OPEN'],
  ['error', false, 'error', 'IDLE'],
  ['printing', false, 'printing', 'IDLE'],
  ['aborting', false, 'aborting', 'IDLE'],
  ['updating', false, 'updating', 'IDLE'],
  ['offline', false, 'offline', 'IDLE'],
  ['ready', null, 'ready', 'IDLE'],
  ['ready', true, 'ready', 'IDLE'],
] as const)('%s with the cover closed %p is %s and called %s', (state, coverClosed, refined, labelKey) => {
  expect(refineCoverStatus(statusOf(state), coverClosed)).toMatchObject({ state: refined, labelKey });
});

// Paused is the difference from the cover rule: it is ruled out before the shared step, so it
// keeps IDLE here but says COVER OPEN there.
test.each([
  ['ready', 'needs_update', 'needs_update', 'NEEDS UPDATE'],
  ['finished', 'needs_update', 'finished', 'NEEDS UPDATE'],
  ['maintenance', 'needs_update', 'maintenance', 'IDLE'],
  ['ready', 'capable', 'ready', 'IDLE'],
  ['paused', 'needs_update', 'paused', 'IDLE'],
  ['printing', 'needs_update', 'printing', 'IDLE'],
  ['offline', 'needs_update', 'offline', 'IDLE'],
] as const)('%s on firmware that is %s is %s and called %s', (state, capability, refined, labelKey) => {
  expect(refineNeedsUpdateStatus(statusOf(state), capability)).toMatchObject({ state: refined, labelKey });
});

const CAPABILITIES = ['PROTOCOL_METHOD_LIVE_VIEW_START', 'PROTOCOL_METHOD_CAPTURE_PHOTO'];

/**
 * The spread comes last so that a row can replace any default, even the printer with null.
 * Optional flags are left out to let the function's own defaults apply.
 */
function actions(input: Partial<ActionCapabilitiesInput>, camera_status?: string, machine_type_id = 'CIEL-1-0') {
  const printer_status = { skyhub_capabilities: CAPABILITIES, camera_status };
  return computeActionCapabilities({
    state: 'ready',
    printer: makePrinter({ machine_type_id, printer_status }),
    supportsRealtime: true,
    isRealtimeConnected: true,
    ...input,
  });
}

// The printer's own camera setting beats the REST one in both directions. For WREN-1-0 the REST
// snapshot counts as stale, so a DISABLED there does not stop the stream, yet the photo on demand
// still reads it and is refused.
test.each([
  [{ state: 'offline' }, 'ENABLED', 'CIEL-1-0', 'printerOff', false],
  [{ state: null }, 'ENABLED', 'CIEL-1-0', 'printerOff', false],
  [{ printer: null }, undefined, 'CIEL-1-0', 'unsupported', false],
  [{ isCameraEnabled: true }, 'DISABLED', 'CIEL-1-0', null, true],
  [{ isCameraEnabled: false }, 'ENABLED', 'CIEL-1-0', 'cameraOff', false],
  [{}, 'ENABLED', 'CIEL-1-0', null, true],
  [{}, 'DISABLED', 'CIEL-1-0', 'cameraOff', false],
  [{}, undefined, 'CIEL-1-0', 'cameraUnavailable', false],
  [{}, 'DISABLED', 'WREN-1-0', null, false],
  [{ isCameraEnabled: false }, 'ENABLED', 'WREN-1-0', 'cameraOff', false],
] as const)(
  'with %p, REST camera %p on %s: no live stream for %p, photo on demand %p',
  (input, camera, model, unavailable, canPhotoOnDemand) => {
    const result = actions(input, camera && SkyhubCameraStatusValues[camera], model);
    // Both stream fields are derived from one column, which holds them to the rule that the reason
    // is null exactly when streaming is possible.
    expect(result).toMatchObject({
      canLiveStream: unavailable === null,
      liveStreamUnavailable: unavailable,
      canPhotoOnDemand,
    });
  },
);

test('offers commands by the connection, whatever the state', () => {
  expect(actions({ state: 'offline' })).toMatchObject({ canCommand: true });
  expect(actions({ isRealtimeConnected: false })).toMatchObject({ canCommand: false });
  // Support for the firmware command is not enough by itself; it is combined with `canCommand`,
  // which needs realtime support.
  expect(actions({ supportsRealtime: false, supportsFirmwareUpdateCommand: true }).canUpdateFirmware).toBe(false);
});

test('takes a photo only where the printer can and its camera is not switched off', () => {
  // The camera setting is unknown here and that does not block the photo: only an explicit false
  // does, as the next line shows.
  expect(actions({ supportsTakePhoto: true }).canTakePhoto).toBe(true);
  expect(actions({ supportsTakePhoto: true, isCameraEnabled: false }).canTakePhoto).toBe(false);
  expect(actions({ supportsTakePhoto: true, state: 'offline' }).canTakePhoto).toBe(false);
  expect(actions({}).canTakePhoto).toBe(false);
});
