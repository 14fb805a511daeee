/*
 * Runs the welcome pages inside the app's test wrapper and checks how they turn, how they end and
 * when they have videos. A test sets the network state, renders the screen, then presses buttons
 * or sends playback times to the video's player. The results are read from the texts on screen,
 * the onComplete mock and the recorded analytics.
 */
import NetInfo, { type NetInfoState } from '@react-native-community/netinfo';
import { act, fireEvent, screen } from '@testing-library/react-native';

import { clearStats, getAnalyticsStats } from '../../telemetry/stats';
import { renderInApp } from '../../ui/testing';
import { OnboardingScreen } from './OnboardingScreen';

jest.mock('../../config', () => ({
  ...jest.requireActual('../../config'),
  ONBOARDING_VIDEO_URLS: [1, 2, 3].map((page) => `https://videos.test/${page}`),
}));

const onComplete = jest.fn();
const finishes = () => getAnalyticsStats().filter(({ name }) => name === 'onboarding_finished');

// The mock and the statistics are shared by all tests here, so calls and events from one would be
// counted in the next.
beforeEach(() => {
  onComplete.mockClear();
  clearStats();
});

async function show({ isMetered = false } = {}) {
  const details = { isConnectionExpensive: isMetered };
  // Must come before the render, and holds for a single fetch only.
  jest.mocked(NetInfo.fetch).mockResolvedValueOnce({ type: 'cellular', details } as NetInfoState);
  await renderInApp(<OnboardingScreen onComplete={onComplete} onBack={() => false} />);
}

interface Player {
  emit(event: 'timeUpdate', report: { currentTime: number }): void;
}

/** The page's video plays to its end and begins anew. */
async function playOnce(page: number) {
  // The videos lie in a view hidden from accessibility, which queries pass over unless told
  // otherwise.
  const video = screen.getByTestId(`welcome-video-${page}`, { includeHiddenElements: true });
  const { player } = video.props as { player: Player };
  // The time falls from 2.9 to 0.1, as it does when a looping video starts again.
  await act(async () => [2.9, 0.1].forEach((currentTime) => player.emit('timeUpdate', { currentTime })));
}

it('turns a page when its video has played, and leaves the last one to the user, who ends it once', async () => {
  await show();
  expect(screen.getByText(/^Monitor from/)).toBeOnTheScreen();
  await playOnce(1);
  expect(screen.getByText(/^Stay in/)).toBeOnTheScreen();
  expect(screen.queryByText(/^Monitor from/)).toBeNull();
  // The first video is no longer the current one, so its report must not turn another page.
  await playOnce(1);
  expect(screen.getByText(/^Stay in/)).toBeOnTheScreen();
  await playOnce(2);
  await playOnce(3);
  expect(screen.getByText(/^Print on your/)).toBeOnTheScreen();
  expect(onComplete).not.toHaveBeenCalled();

  const next = screen.getByTestId('next-button');
  // Two presses on the last page must give one onComplete and one event.
  await fireEvent.press(next);
  await fireEvent.press(next);
  expect(onComplete).toHaveBeenCalledTimes(1);
  expect(finishes()).toMatchObject([
    { count: 1, lastProperties: { flow: 'welcome', outcome: 'completed', step: 2, steps_total: 3 } },
  ]);
});

it('tells where the user skipped the rest', async () => {
  await show();
  await fireEvent.press(screen.getByTestId('get-started-button'));
  await fireEvent.press(screen.getByTestId('skip-button'));
  expect(onComplete).toHaveBeenCalledTimes(1);
  // The first button led from page 0 to page 1, so the skip is reported with step 1.
  expect(finishes()).toMatchObject([{ lastProperties: { outcome: 'skipped', step: 1 } }]);
});

it('plays no video over a metered connection', async () => {
  await show({ isMetered: true });
  expect(screen.getByTestId('onboarding-tray')).toBeOnTheScreen();
  expect(screen.queryByTestId('welcome-video-1', { includeHiddenElements: true })).toBeNull();
});
