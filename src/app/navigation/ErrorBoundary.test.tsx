/*
 * Drives the boundary through repeated faults with a child that throws while its cached reply is
 * 'broken'. The reply is seeded before the tree is drawn, so each test starts after the first
 * fault, with failures at 1. A retry then brings the second fault, and what later draws get
 * depends on the shared answer.
 */
import { useQuery } from '@tanstack/react-query';
import { act, fireEvent, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { storage } from '../../platform/storage';
import { queryClient } from '../../session/queryClient';
import { SignedInContext } from '../../session/SignedIn';
import { renderInApp } from '../../ui/testing';
import { ErrorBoundary } from './ErrorBoundary';

const KEY = ['/skyhub/v1/sample/'];
let answer = 'sound';

/**
 * With an infinite staleTime the seeded reply counts as fresh, so mounting does not fetch; answer
 * comes in only once the seeded reply has been let go.
 */
const useSample = () => useQuery({ queryKey: KEY, queryFn: async () => answer, staleTime: Infinity, retry: false });

function Picky() {
  const { data } = useSample();
  if (data === 'broken') throw new Error('cannot be drawn');
  return <Text testID="content">{data ?? 'nothing yet'}</Text>;
}

/**
 * Watches the same query from outside the boundary, so the entry keeps an observer while Picky is
 * not drawn.
 */
function AroundIt() {
  useSample();
  return null;
}

const logOut = jest.fn(async () => {});

beforeEach(async () => {
  jest.spyOn(console, 'error').mockImplementation();
  queryClient.setQueryData(KEY, 'broken');
  await storage.setItemAsync('queryCache', 'broken');
  await renderInApp(
    <SignedInContext.Provider value={{ user: { id: 1, username: 'ada' }, logOut, refreshUser: () => {} }}>
      <AroundIt />
      <ErrorBoundary name="Sample">
        <Picky />
      </ErrorBoundary>
    </SignedInContext.Provider>,
    { queryClient },
  );
});
afterEach(() => queryClient.clear());

const retry = () => fireEvent.press(screen.getByTestId('broken-retry'));

it('first draws again with what is known, and only then lets go of the stored replies', async () => {
  expect(screen.queryByTestId('broken-log-out')).toBeNull();
  expect(queryClient.getQueryData(KEY)).toBe('broken');

  await retry();
  expect(screen.getByTestId('broken-log-out')).toBeOnTheScreen();
  expect(await storage.getItemAsync('queryCache')).toBeNull();

  await retry();
  expect(screen.getByTestId('content')).toHaveTextContent('sound');
});

it('lets a user out whose records stay broken', async () => {
  // Nothing sets answer back, so a test that needs 'sound' has to run before this one or set it
  // itself.
  answer = 'broken';
  await retry();
  // What is fetched anew is 'broken' too. The failures are never counted down, so the log-out
  // button stays through every later retry.
  await act(retry);
  await fireEvent.press(screen.getByTestId('broken-log-out'));
  expect(logOut).toHaveBeenCalledTimes(1);
});
