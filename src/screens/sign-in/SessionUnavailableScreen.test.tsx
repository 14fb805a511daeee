/*
 * Checks that retrying and logging out each block both actions of the screen, not just their own.
 */
import { fireEvent, screen } from '@testing-library/react-native';

import { renderInApp } from '../../ui/testing';
import { SessionUnavailableScreen } from './SessionUnavailableScreen';

test.each([
  ['idle', false, false, 1],
  ['trying again', true, false, 0],
  ['logging out', false, true, 0],
])('takes presses only while nothing is running: %s', async (_state, retrying, loggingOut, presses) => {
  const onRetry = jest.fn();
  const onLogout = jest.fn();
  await renderInApp(<SessionUnavailableScreen cause="service" {...{ onRetry, onLogout, retrying, loggingOut }} />);
  await fireEvent.press(screen.getByTestId('session-unavailable-retry'));
  await fireEvent.press(screen.getByTestId('session-unavailable-logout'));
  // One expected number serves both callbacks: idle, each press gets through once; busy, neither
  // does.
  expect([onRetry.mock.calls.length, onLogout.mock.calls.length]).toEqual([presses, presses]);
});
