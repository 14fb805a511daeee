/*
 * Follows a photo on demand from the first look to the next subject, with a fake camera that needs
 * five seconds of fake time. The small component writes the hook's state as text, for example
 * "photo 1, and waits" while a newer photo is being taken. `taken` counts finished captures and
 * `givenUp` aborted ones, and both start at zero in each test.
 */
import { notifyManager } from '@tanstack/react-query';
import { act, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { sleep } from '../lib/sleep';
import { capturePhotoOnDemand } from '../skyhub/photosOnDemand';
import { clearStats, getAnalyticsStats } from '../telemetry/stats';
import { renderInApp } from '../ui/testing';
import { fetchCachedMedia } from './fetchCachedMedia';
import { usePhotoOnDemand } from './usePhotoOnDemand';

jest.mock('../skyhub/photosOnDemand', () => ({
  ...jest.requireActual<object>('../skyhub/photosOnDemand'),
  capturePhotoOnDemand: jest.fn(),
}));
jest.mock('./fetchCachedMedia', () => ({ fetchCachedMedia: jest.fn() }));

const CAPTURE_MS = 5000;
let taken: number;
let givenUp: number;

function Camera({ isSeen = true, subject = 'a print' }) {
  const { photo, isCapturing } = usePhotoOnDemand({ serial: 'BRIO-1', printerType: 'brio' }, subject, isSeen);
  return <Text>{`${photo?.uri ?? 'nothing'}${isCapturing ? ', and waits' : ''}`}</Text>;
}

/**
 * The async form lets promises settle between the timers, which a chain of capture and download
 * needs.
 */
const pass = (ms: number) => act(async () => jest.advanceTimersByTimeAsync(ms));
const told = () => getAnalyticsStats().find(({ name }) => name === 'Printer Photo Load');

// Query results are handed on in a microtask instead of a timeout, so they do not wait for the
// fake clock to move.
beforeAll(() => notifyManager.setScheduler(queueMicrotask));
beforeEach(() => {
  jest.useFakeTimers();
  clearStats();
  taken = 0;
  givenUp = 0;
  jest.spyOn(console, 'log').mockImplementation(() => {});
  // `taken` rises only after the sleep has ended, so an aborted capture adds to `givenUp` alone.
  jest.mocked(capturePhotoOnDemand).mockImplementation(async (_serial, signal) => {
    signal?.addEventListener('abort', () => (givenUp += 1));
    await sleep(CAPTURE_MS, signal);
    return `photo ${(taken += 1)}`;
  });
  // The address stands for the file too, so the text on the screen tells which capture it came
  // from.
  jest.mocked(fetchCachedMedia).mockImplementation(async (url) => url);
});
afterEach(() => jest.useRealTimers());

it('takes a photo for who looks, and a fresh one when he comes back', async () => {
  const { rerender } = await renderInApp(<Camera isSeen={false} />);
  await pass(CAPTURE_MS);
  expect(capturePhotoOnDemand).not.toHaveBeenCalled();

  await rerender(<Camera />);
  expect(screen.getByText('nothing, and waits')).toBeOnTheScreen();
  await pass(CAPTURE_MS);
  expect(screen.getByText('photo 1')).toBeOnTheScreen();
  expect(told()?.lastProperties).toMatchObject({ outcome: 'shown', duration_ms: CAPTURE_MS });

  // The component stays mounted while it is unseen, so its query keeps photo 1 although the cache
  // time is zero.
  await rerender(<Camera isSeen={false} />);
  await rerender(<Camera />);
  expect(screen.getByText('photo 1, and waits')).toBeOnTheScreen();
  await pass(CAPTURE_MS);
  expect(screen.getByText('photo 2')).toBeOnTheScreen();
});

it('gives up a photo that nobody waits for any more', async () => {
  const { rerender } = await renderInApp(<Camera />);
  // The capture is left after 2.5 of its 5 seconds. Another 5 seconds would be enough to finish
  // it, so a count of zero shows that it was stopped.
  await pass(CAPTURE_MS / 2);
  await rerender(<Camera isSeen={false} />);
  await pass(CAPTURE_MS);
  expect([taken, givenUp]).toEqual([0, 1]);
  expect(told()?.lastProperties).toMatchObject({ outcome: 'abandoned' });
});

it('never shows the photo of one print as that of the next', async () => {
  const { rerender } = await renderInApp(<Camera />);
  await pass(CAPTURE_MS);
  // A new subject makes a new query key, which has no data to begin with.
  await rerender(<Camera subject="the next print" />);
  expect(screen.getByText('nothing, and waits')).toBeOnTheScreen();
});
