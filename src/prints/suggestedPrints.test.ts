/*
 * Checks which jobs are suggested for the loaded materials: favourites first, history only when no
 * favourite fits, and null when neither does.
 */
import { create } from '@bufbuild/protobuf';

import { JobSchema } from '../protocol/velmarin/devlane/shared/v1/job_pb';
import { loadedMaterialCodes, pickSuggestedJobs } from './suggestedPrints';

const job = (guid: string, materialCode = 'GREY') => create(JobSchema, { guid, materialCode });
/**
 * Flattens a pick into its source followed by the guids, so one array shows both choice and order;
 * null passes through.
 */
const guids = (picked: ReturnType<typeof pickSuggestedJobs>) =>
  picked && [picked.source, ...picked.jobs.map(({ guid }) => guid)];

test.each([
  [
    'the favourites that fit, the latest first',
    [job('a'), job('b', 'CLEAR'), job('c')],
    [job('h')],
    ['favorites', 'c', 'a'],
  ],
  [
    'else each printed job once, the newest first',
    [job('b', 'CLEAR')],
    [job('h'), job('i'), job('h')],
    ['history', 'h', 'i'],
  ],
  ['nothing that does not fit', [job('b', 'CLEAR')], [job('u', '')], null],
])('suggests %s', (_what, favorites, history, expected) => {
  expect(guids(pickSuggestedJobs(favorites, history, ['GREY']))).toEqual(expected);
});

it('suggests nothing to a printer without a cartridge', () => {
  // The null code is dropped, which leaves no loaded material, so even the GREY favourite does not
  // fit.
  expect(pickSuggestedJobs([job('a')], [], loadedMaterialCodes([{ materialCode: null }]))).toBeNull();
});
