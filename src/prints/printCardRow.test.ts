/*
 * Checks how a queue item, a print in the printer's history and a run from the service become card
 * rows: which vote wins, which guids a row carries, and what stands in for a missing name, picture
 * or duration. Votes go in as a plain second argument keyed by the guid of the run, so no vote
 * store takes part. The expectations name only the fields in question, so other fields of a row
 * may change freely.
 */
import { makeJob, makePrint, makeQueueItem } from '../printer/model/makers';
import { PrintStatusType } from '../protocol/velmarin/devlane/shared/v1/print_status_types_pb';
import { fromNats, fromNatsHistory, fromSkyhubHistory } from './printCardRow';

const FINISHED = PrintStatusType.FINISHED;

it('shows the vote just cast here before the one that the printer knows', () => {
  const print = makePrint({
    guid: 'run',
    status: FINISHED,
    userSuccessVote: { case: 'userSuccessVotePresent', value: true },
  });
  expect(fromNatsHistory({ item: print, job: makeJob() }).result).toBe('successful');
  expect(fromNatsHistory({ item: print, job: makeJob() }, { run: 'FAILURE' }).result).toBe('failed');
  expect(fromSkyhubHistory({ guid: 'run', status: 'FINISHED' }, { run: 'SUCCESS' }).result).toBe('successful');
});

it('leads to the details that can be read, and names no guid that is missing', () => {
  const job = makeJob({ guid: 'job' });
  // The empty guid is falsy, so the key falls back to that of the job, and spreading the empty
  // string adds no printGuid property at all.
  const history = fromNatsHistory({ item: makePrint({ guid: '', status: FINISHED }), job });
  expect(history).toMatchObject({ key: 'job', jobGuid: 'job', navTarget: { source: 'nats', jobGuid: 'job' } });
  expect(history).not.toHaveProperty('printGuid');
  expect(fromNatsHistory({ item: makePrint(), job: makeJob({ guid: '' }) }).navTarget).toBeNull();
  expect(fromSkyhubHistory({ guid: 'run' })).toMatchObject({
    name: '',
    volumeMl: null,
    ownerUsername: null,
    navTarget: { source: 'skyhub', printRunGuid: 'run' },
  });
});

it('takes a label for a missing name, and no picture without a place', () => {
  expect(fromSkyhubHistory({ guid: 'run', name: '', user_custom_label: 'Try 2' }).name).toBe('Try 2');
  // The asset has a name but an empty bucket; the row must then carry null rather than half a
  // reference.
  const assets = [{ reference: { bucket: '', name: 'a.png' }, kind: { case: 'kindThumbnail' as const, value: {} } }];
  expect(fromNats({ item: makeQueueItem(), job: makeJob({ assets }) }).thumbnailReference).toBeNull();
});

it('tells how long a print took that has ended, also one that ended too early', () => {
  const print = makePrint({ printTimeElapsedMs: 60, totalPrintTimeEstimatedMs: 90 });
  // Elapsed time goes before the estimate, so 60 || 90 gives 60; an elapsed time of 0 would fall
  // through to the estimate.
  expect(fromNatsHistory({ item: print, job: makeJob() }).estimatedMs).toBe(60);
  const run = { guid: 'run', elapsed_duration_ms: 60, estimated_duration_ms: 90 };
  expect(fromSkyhubHistory(run).estimatedMs).toBe(60);
});
