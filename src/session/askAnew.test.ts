/*
 * Checks that `askAnew` delivers the fresh answer even when the query's other observer leaves
 * during the request.
 */
import { QueryObserver } from '@tanstack/react-query';

import { createTestQueryClient } from '../ui/testing';
import { askAnew } from './askAnew';

test('hears the answer although the screen that showed the old one has gone meanwhile', async () => {
  const answers = ['old', 'new'];
  const client = createTestQueryClient();
  const screen = new QueryObserver(client, {
    queryKey: ['groups'],
    // Reading `signal` matters: TanStack Query then aborts the fetch once the last observer has
    // gone.
    queryFn: async ({ signal }) => (signal.aborted ? null : answers.shift()),
  });
  const leave = screen.subscribe(() => {});
  await screen.refetch();
  const said = askAnew(client, ['groups'], 1000);
  leave();
  expect(await said).toBe('new');
});
