import { i18n } from '../../i18n/i18n';
import { makeJob, makePrint, makePrintingStatus, makePrintRun } from '../../printer/model/makers';
import { Status_UserFacingState as State } from '../../protocol/velmarin/devlane/tavocielo/v1/status_pb';
import { PrintStatusType } from '../../protocol/velmarin/devlane/shared/v1/print_status_types_pb';
import { counterTime } from './counterTime';
import { computePrintInfoVisibility, fromNats, fromSkyhub, type NatsPrintInput } from './printDetailData';

const HOUR_MS = 3_600_000;
const t = i18n.t.bind(i18n);

const ofPrinter = (input: Partial<NatsPrintInput>) =>
  fromNats({ job: makeJob(), print: null, liveStatus: null, printerName: 'Heron', t, ...input });

it.each([
  ['PRINTING', 'printing'],
  ['PREPRINT', 'queued'],
  ['PYXA_COOLING', 'finished'],
  ['WAITING_FOR_RESOLUTION', 'paused'],
  ['ABORTING', 'aborted'],
  ['something new', 'unknown'],
  [undefined, 'unknown'],
] as const)('the service calls a print %s, which is %s here', (status, state) => {
  expect(fromSkyhub(makePrintRun({ status }), t).state).toBe(state);
});

it('a job waits until it has a run, whose own word counts once the printer works on it no more', () => {
  const print = makePrint({ status: PrintStatusType.PAUSED });
  expect(ofPrinter({}).state).toBe('queued');
  expect(ofPrinter({ print }).state).toBe('paused');
  expect(ofPrinter({ print, liveStatus: makePrintingStatus({}, State.PAUSED) }).state).toBe('paused');
  expect(ofPrinter({ print, liveStatus: makePrintingStatus({}, State.PAUSING) }).state).toBe('printing');
  expect(ofPrinter({ print, liveStatus: makePrintingStatus({ guid: 'another' }) }).state).toBe('paused');
  expect(ofPrinter({ print: makePrint({ status: PrintStatusType.UNSPECIFIED }) }).state).toBe('printing');
});

it('counts the time of a running print from what is left of it', () => {
  const print = makePrint({ totalPrintTimeEstimatedMs: 2 * HOUR_MS, printTimeElapsedMs: 5 });
  const live = { printTimeRemainingMs: HOUR_MS / 2, printTimeElapsedMs: 5 };
  expect(ofPrinter({ print, liveStatus: makePrintingStatus(live) })).toMatchObject({
    remainingMs: HOUR_MS / 2,
    durationDisplay: '1 h 30 min (of est. 2 h 0 min)',
  });
  // before its first layer a printer reports no times at all, which does not mean that it is done
  expect(ofPrinter({ print, liveStatus: makePrintingStatus() })).toMatchObject({ remainingMs: 2 * HOUR_MS });
});

it('says what is known of the times, and only that', () => {
  const none = { elapsed_duration_ms: undefined, estimated_time_remaining_ms: undefined };
  expect(fromSkyhub(makePrintRun({ elapsed_duration_ms: 600_000 }), t).durationDisplay).toBe('10 min (of est. --)');
  expect(fromSkyhub(makePrintRun(none), t)).toMatchObject({ durationDisplay: '--', remainingMs: null });
  expect(ofPrinter({ job: makeJob({ totalPrintTimeEstimatedMs: 0 }) })).toMatchObject({
    durationDisplay: '--',
    totalDurationMs: null,
    finishedDateDisplay: null,
  });
  const unfinished = makePrint({ printFinishedDate: { seconds: 0n, nanos: 0 } });
  expect(ofPrinter({ print: unfinished }).finishedDateDisplay).toBeNull();
});

it('names a print and its parts as well as it can', () => {
  expect(fromSkyhub(makePrintRun({ name: '', user_custom_label: 'Try 2' }), t)).toMatchObject({
    name: 'Untitled Print',
    jobLabel: 'Try 2',
  });
  const models = [{ guid: '', name: '' }, { guid: 'b', displayName: 'Lid' }, { guid: 'c' }];
  const { name, parts } = ofPrinter({ job: makeJob({ name: '', userCustomLabel: 'Try 2', models }) });
  expect(name).toBe('Try 2');
  expect(parts.map((part) => part.name)).toEqual(['Part 1', 'Lid', 'Part 3']);
});

it('leaves out whose print it is where there is nobody else', () => {
  const alone = { id: '1', memberships: [{ user_id: 'a' }] };
  const team = { id: '2', memberships: [{ user_id: 'a' }, { user_id: 'b' }] };
  expect(computePrintInfoVisibility(undefined, 1)).toEqual({ showGroup: true, showUser: true });
  expect(computePrintInfoVisibility([alone], 1)).toEqual({ showGroup: false, showUser: false });
  expect(computePrintInfoVisibility([alone, team], '2')).toEqual({ showGroup: true, showUser: true });
  expect(computePrintInfoVisibility([alone], 'another')).toEqual({ showGroup: false, showUser: true });
});

it.each([
  ['printing', 2_000_000, true, 0, ['0', '35']],
  ['printing', 2_000_000, false, 0, ['0', '33']],
  ['printing', 2_000_000, false, 600_000, ['0', '23']],
  ['printing', 2_000_000, false, 3_000_000, ['--', '--']],
  ['printing', null, false, 0, ['--', '--']],
  ['paused', 2_000_000, false, 600_000, ['0', '33']],
  ['queued', null, false, 0, ['25', '0']],
  ['aborted', 2_000_000, false, 0, ['2', '0']],
] as const)('a print that was %s with %s ms left (coarse: %s) %s ms ago shows %j', (...args) => {
  const [state, remainingMs, isCoarse, ageMs, shown] = args;
  const times = { state, remainingMs, elapsedMs: 2 * HOUR_MS, totalDurationMs: 25 * HOUR_MS };
  const { hours, mins } = counterTime(times, isCoarse, ageMs);
  expect([hours, mins]).toEqual(shown);
});
