/*
 * Feeds printer reports to the reader of `createHeroPrintReader` and checks which print it picks
 * and what it says of it. Cases about a single report each take a fresh reader. Those about
 * bridging send several reports through one reader, because what it remembers of the report before
 * is what they test.
 */
import {
  labelToState,
  type NormalizedActivePrint,
  type NormalizedLastPrint,
  type NormalizedNextPrint,
  type StatusLabel,
} from '../../../printer/model/normalizedStatus';
import { createHeroPrintReader, type HeroPrintSource } from './heroPrint';

/**
 * `running`, `ended` and `failed` share one guid, so the reader takes them for the same print at
 * different moments.
 */
const running = { guid: 'print-1', jobGuid: 'job-1', currentLayer: 9, totalLayers: 20 } as NormalizedActivePrint;
const ended = { ...running, outcome: 'finished', currentLayer: 20 } as unknown as NormalizedLastPrint;
/**
 * Layer 0 stands for a history entry that tells no layer; the verdict test below relies on it to
 * see the layer carried over.
 */
const failed: NormalizedLastPrint = { ...ended, outcome: 'error', currentLayer: 0 };
const next = { jobGuid: 'job-2', totalLayers: 30, totalDurationMs: 60_000 } as NormalizedNextPrint;

/**
 * An idle report for the given label, with nothing loading. `facts` is spread last, so a case can
 * override any default.
 */
function report(labelKey: StatusLabel, facts: Partial<HeroPrintSource> = {}): HeroPrintSource {
  return {
    status: { state: labelToState(labelKey), labelKey, online: labelKey !== 'OFFLINE' },
    offlineCause: labelKey === 'OFFLINE' ? 'printer' : null,
    activePrint: null,
    lastPrint: null,
    nextPrint: null,
    isInitialLoading: false,
    isLoadingFinishedPrint: false,
    isLoadingNextPrint: false,
    ...facts,
  };
}

// Rows with two prints check precedence: `next` is there too, yet the running or ended print must
// win.
it.each([
  ['the running print first', report('PRINTING', { activePrint: running, nextPrint: next }), 'printing', 'job-1'],
  ['what an offline printer was printing', report('OFFLINE', { activePrint: running }), 'printing', 'job-1'],
  ['the print that has ended', report('FINISHED', { lastPrint: ended, nextPrint: next }), 'ended', 'job-1'],
  ['also one that has failed', report('FINISHED', { lastPrint: failed, nextPrint: next }), 'ended', 'job-1'],
  ['the next print of an idle printer', report('READY TO PRINT', { nextPrint: next }), 'upcoming', 'job-2'],
  ['nothing of an idle printer without jobs', report('READY TO PRINT'), 'none', null],
  ['an offline printer', report('OFFLINE'), 'empty', null],
  ['no offline printer before it was heard', report('OFFLINE', { isInitialLoading: true }), 'none', null],
] as const)('shows %s', (_case, source, mode, jobGuid) => {
  expect(createHeroPrintReader()(source)).toMatchObject({ mode, jobGuid });
});

// The label speaks of the print before or of the printer, so an upcoming print keeps a null state
// unless the printer is offline.
it.each(['FINISHED', 'CHECK PRINTER'] as const)('does not say of the next print that the printer is %s', (label) => {
  expect(createHeroPrintReader()(report(label, { nextPrint: next })).state).toBeNull();
});

// One row each for a running print, an upcoming one and none, since each takes its own branch and
// has to pass the cause on.
it.each([{ activePrint: running }, { nextPrint: next }, {}])('says why a printer is offline beside %j', (print) => {
  expect(createHeroPrintReader()(report('OFFLINE', print))).toMatchObject({
    state: 'offline',
    offlineCause: 'printer',
  });
});

// A remaining time of 0 counts as real only once an elapsed time is known. With 0 and null the
// job's 60,000 ms are taken; with 0 and 50,000 the 0 stands.
it.each([
  ['by the estimate of its job while nothing is counted', { remainingTimeMs: 0, elapsedTimeMs: null }, 60_000],
  ['as 0 at its end', { remainingTimeMs: 0, elapsedTimeMs: 50_000 }, 0],
  ['as unknown where the printer tells none', { remainingTimeMs: null, elapsedTimeMs: null }, null],
])('gives the time that a print still takes %s', (_case, times, remainingMs) => {
  const activePrint = { ...running, totalDurationMs: 60_000, ...times };
  expect(createHeroPrintReader()(report('PREPRINT', { activePrint }))).toMatchObject({ remainingMs });
});

it('says how a print has ended also where its history never comes', () => {
  // The 60,000 ms left must not come through: a finished status makes the print an ended one,
  // which has no remaining time.
  const aborted = { ...running, outcome: 'aborted', remainingTimeMs: 60_000 } as const;
  const shown = createHeroPrintReader()(report('FINISHED', { activePrint: aborted }));
  expect(shown).toMatchObject({ mode: 'ended', state: 'aborted', remainingMs: null });
});

it('keeps the layer while the printer is between two', () => {
  const read = createHeroPrintReader();
  const between = { ...running, currentLayer: 0 };
  read(report('PRINTING', { activePrint: running }));
  expect(read(report('PRINTING', { activePrint: between })).currentLayer).toBe(9);
  // Another guid means another print, so its layer 0 is real and the 9 must not leak into it.
  expect(read(report('PRINTING', { activePrint: { ...between, guid: 'print-2' } })).currentLayer).toBe(0);
});

it('keeps a print that has ended on the screen, without a verdict, until the history tells what became of it', () => {
  const read = createHeroPrintReader();
  read(report('PRINTING', { activePrint: running, nextPrint: next }));
  // While the history loads, the reader repeats its last print instead of moving on to `next`,
  // although that is already in the report.
  const waiting = read(report('FINISHED', { isLoadingFinishedPrint: true, nextPrint: next }));
  expect(waiting).toMatchObject({ jobGuid: 'job-1', state: null, isLoading: true });
  // The held print still has the mode `printing`, so this report is bridged as well: its layer 0
  // gives way to the 9 from the first one.
  const verdict = read(report('FINISHED', { lastPrint: failed, nextPrint: next }));
  expect(verdict).toMatchObject({ jobGuid: 'job-1', state: 'failed', currentLayer: 9, isLoading: false });
});

it('knows that a paused print does not go on, also behind a printer that is out of reach', () => {
  const paused = { ...running, outcome: 'paused' } as const;
  // The status says only `offline` here, so the halt has to come from the outcome of the print.
  expect(createHeroPrintReader()(report('OFFLINE', { activePrint: paused })).isHalted).toBe(true);
  expect(createHeroPrintReader()(report('OFFLINE', { activePrint: running })).isHalted).toBe(false);
});
