/*
 * Fills a query cache with three replies, has noteVote record a vote on run-1, and compares all
 * three afterwards. The queries have no observers, so marking them stale loads nothing and the
 * written data stay to be compared.
 */
import { createTestQueryClient } from '../ui/testing';
import { noteVote } from './prints';

it('writes a vote into every reply that tells of the run, and leaves all else as it is', async () => {
  const queryClient = createTestQueryClient();
  const run = { guid: 'run-1', name: 'Owl' };
  // The date must come through as a Date, not be rebuilt field by field, and run-2 must get no
  // vote.
  const photo = { capturedAt: new Date(0), run: { guid: 'run-2' } };
  queryClient.setQueryData(['/skyhub/v1/my/printers/'], [{ serial: 'A', printer_status: { current_print_run: run } }]);
  // Here the run sits under another name, since noteVote finds it by its guid at whatever depth.
  queryClient.setQueryData(['/skyhub/v1/my/printers/', 'A', 'photoondemand'], { ...photo, of: run });
  queryClient.setQueryData(['/skyhub/v1/my/prints/'], { results: [photo] });

  await noteVote(queryClient, { printRunGuid: 'run-1', vote: 'FAILURE' });
  const voted = { ...run, print_run_success: { print_run_success: 'FAILURE' } };
  expect(queryClient.getQueryData(['/skyhub/v1/my/printers/'])).toEqual([
    { serial: 'A', printer_status: { current_print_run: voted } },
  ]);
  expect(queryClient.getQueryData(['/skyhub/v1/my/printers/', 'A', 'photoondemand'])).toEqual({ ...photo, of: voted });
  expect(queryClient.getQueryData(['/skyhub/v1/my/prints/'])).toEqual({ results: [photo] });
});
