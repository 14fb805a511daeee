/*
 * Checks the pure functions that match log entries to the phases of a screen and condense them
 * into event properties. Entries are built by hand with small round times, so neither a clock nor
 * the log itself is involved. The tables cover matching and the edges of the time window; the last
 * tests cover overlapping patterns and the questions a waiting screen asks.
 */
import type { RequestLogEntry } from './requestLog';
import {
  hasPhaseRequestInFlight,
  lastPhaseRequestEnd,
  lastPhaseRequestStart,
  matchesRequest,
  type PhaseTable,
  type RequestMatcher,
  summarisePhases,
} from './requestPhases';
import { GROUPS_REQUEST, PRINTERS_REQUEST } from './screenLoad';

/**
 * Unless a test gives an end, the entry counts as still in flight.
 */
function makeEntry(entry: Partial<RequestLogEntry>): RequestLogEntry {
  return { kind: 'rest', key: '/a', serial: null, startedAt: 0, endedAt: null, ok: true, bytes: null, ...entry };
}

const PRINTERS = '/skyhub/v1/my/printers/';

it.each<[boolean, RequestMatcher, Partial<RequestLogEntry>]>([
  [true, PRINTERS_REQUEST, { key: PRINTERS }],
  [false, PRINTERS_REQUEST, { key: `${PRINTERS}firmwares/` }],
  [true, GROUPS_REQUEST, { key: '/skyhub/v1/my/groups/:id/printers/:id/' }],
  [false, GROUPS_REQUEST, { key: '/skyhub/v1/my/groups/', kind: 'storage' }],
  [true, { kind: ['asset', 'media'] }, { kind: 'media' }],
  [true, { kind: 'subscribe', serial: 'tc_1' }, { kind: 'subscribe', serial: 'tc_1' }],
  [false, { kind: 'subscribe', serial: 'tc_1' }, { kind: 'subscribe', serial: 'tc_2' }],
  [false, { kind: 'asset', serial: 'tc_1' }, { kind: 'asset' }],
])('matches: %s for %j and %j', (matches, matcher, entry) => {
  expect(matchesRequest(makeEntry(entry), matcher)).toBe(matches);
});

describe('the summary of a phase', () => {
  // This is what a phase reports when nothing touched the window; each case below states just its
  // differences from it.
  const NOTHING = { ms: null, requests: 0, failed: 0, slowest_ms: null, bytes: null, cached: true };
  const FROM = 1000;
  const TO = 2000;

  // In the last case the first request is cut to the start of the window and lasts 0 ms, while the
  // second lasts 100 ms. The span runs from 1000 to 2000, and the reported zero bytes give 0
  // rather than null.
  it.each<[string, Partial<RequestLogEntry>[], Partial<typeof NOTHING> | object]>([
    ['no request', [], {}],
    ['a request still in flight', [{ startedAt: 1500 }], { cached: false }],
    [
      'a request that began before the window',
      [{ startedAt: 0, endedAt: 1500 }],
      { ms: 500, requests: 1, slowest_ms: 500, cached: false },
    ],
    ['a request that ended before the window', [{ startedAt: 0, endedAt: 999 }], {}],
    ['a request that ended after the window', [{ startedAt: 1999, endedAt: 2001 }], { cached: false }],
    ['a request that began after the window', [{ startedAt: 2001 }], {}],
    [
      'requests that ended with the window, one of them failed and one empty',
      [
        { startedAt: 900, endedAt: 1000, ok: false },
        { startedAt: 1900, endedAt: 2000, bytes: 0 },
      ],
      { ms: 1000, requests: 2, failed: 1, slowest_ms: 100, bytes: 0, cached: false },
    ],
  ])('tells of %s', (_case, entries, expected) => {
    const summary = summarisePhases(entries.map(makeEntry), { p: { kind: 'rest' } }, FROM, TO);
    const wanted = { ...NOTHING, ...expected };
    // The comparison is exact, so a property added to the summary has to be added to the defaults
    // above as well.
    expect(summary).toEqual(Object.fromEntries(Object.entries(wanted).map(([name, value]) => [`p_${name}`, value])));
  });

  it('counts a request once in each phase, however many of its patterns match', () => {
    const entries = [makeEntry({ startedAt: 1000, endedAt: 1100, bytes: 5 })];
    // Both patterns of the first phase fit the one entry, yet its 5 bytes are added once; phases
    // are counted independently, so the second phase counts it too.
    const phases: PhaseTable = {
      first: [{ kind: 'rest' }, { kind: 'rest', key: '/a' }],
      second: { kind: ['rest', 'media'] },
    };
    expect(summarisePhases(entries, phases, FROM, TO)).toMatchObject({
      first_requests: 1,
      first_bytes: 5,
      second_requests: 1,
    });
  });
});

it('finds what a screen still waits for and when it last got something', () => {
  const phases = { events: { kind: 'rest', key: '/events' }, media: [{ kind: 'media' }, { kind: 'asset' }] } as const;
  const entries = [
    makeEntry({ key: '/events', startedAt: 100, endedAt: 400 }),
    makeEntry({ kind: 'asset', startedAt: 200, endedAt: 300 }),
    makeEntry({ key: '/other', startedAt: 500 }),
  ];
  // The request for another key is still running, but no phase claims it.
  expect(hasPhaseRequestInFlight(entries, phases)).toBe(false);
  expect(lastPhaseRequestStart(entries, phases)).toBe(200);
  // The bound is inclusive: an end at 400 counts for 400 and no longer for 401.
  expect(lastPhaseRequestEnd(entries, phases, 400)).toBe(400);
  expect(lastPhaseRequestEnd(entries, phases, 401)).toBeNull();
  expect(hasPhaseRequestInFlight([makeEntry({ kind: 'media', startedAt: 1 }), ...entries], phases)).toBe(true);
});
