/*
 * Runs useLiveSnapshot behind the real MediaControlBar, with only the printer's capture and the
 * download mocked. Each render leaves its controller in a shared variable, which the tests read
 * after they have pressed buttons or moved the fake clock. Files, the gallery's record and the
 * collected statistics then show what became of the photo.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';

import { File, Paths } from '../../platform/files';
import { gallery } from '../../platform/gallery.jest';
import { capturePhotoOnDemand, PhotoOnDemandError } from '../../skyhub/photosOnDemand';
import { clearStats, getAnalyticsStats } from '../../telemetry/stats';
import { renderInApp } from '../../ui/testing';
import { MediaControlBar } from '../MediaControlBar';
import { downloadSnapshot } from '../snapshotFiles';
import { type LiveSnapshotController, useLiveSnapshot } from './useLiveSnapshot';

// The rest of the module stays real, so that PhotoOnDemandError is the same class that the
// instanceof check in snapshotFailureReport knows.
jest.mock('../../skyhub/photosOnDemand', () => ({
  ...jest.requireActual<object>('../../skyhub/photosOnDemand'),
  capturePhotoOnDemand: jest.fn(),
}));
// Deleting stays real: the tests look at whether the file still exists.
jest.mock('../snapshotFiles', () => ({
  ...jest.requireActual<object>('../snapshotFiles'),
  downloadSnapshot: jest.fn(),
}));

let snapshot: LiveSnapshotController;

function Camera({ stream }: { stream: object | null }) {
  snapshot = useLiveSnapshot({ stream, context: { serial: 'CIEL-Heron', printerType: null }, printerName: 'Heron' });
  const { phase, capture, discard, onSave, saving, onShare, sharing } = snapshot;
  const controls = { phase, onCapture: capture, onDiscard: discard };
  return <MediaControlBar kind="image" snapshot={controls} {...{ onSave, saving, onShare, sharing }} />;
}

/**
 * The hook compares streams by identity, so one object that outlives the renders stands for one
 * unchanged stream.
 */
const STREAM = {};
const photo = () => new File(Paths.cache, 'Heron-snapshot-2027-01-01-09-00-00.jpg');
const press = (button: string) => act(async () => fireEvent.press(screen.getByTestId(`snapshot-${button}`)));
/**
 * The async variant lets promises settle between timers, which the capture needs, as it waits for
 * both the download and a sleep.
 */
const pass = (ms: number) => act(async () => jest.advanceTimersByTimeAsync(ms));
const told = () => getAnalyticsStats().find(({ name }) => name === 'Live Cam Snapshot')?.lastProperties;

beforeEach(() => {
  jest.useFakeTimers();
  clearStats();
  jest.clearAllMocks();
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  jest.spyOn(console, 'log').mockImplementation(() => {});
  jest.mocked(capturePhotoOnDemand).mockResolvedValue('https://photos/1');
  jest.mocked(downloadSnapshot).mockImplementation(async () => {
    photo().write('a photo');
    return photo().uri;
  });
});
afterEach(() => jest.useRealTimers());

it('holds a photo for a minute, also when the stream has ended', async () => {
  const { rerender } = await renderInApp(<Camera stream={STREAM} />);
  await press('primary');
  // This press comes while the phase is 'capturing' and must not ask the printer again; hence the
  // single call below.
  await press('primary');
  // The mocks answer at once, so only the minimum of 650 ms holds the photo back: at 600 it is
  // still being captured, 50 later it is there.
  await pass(600);
  expect(snapshot.phase).toBe('capturing');
  await pass(50);
  expect(snapshot).toMatchObject({ phase: 'captured', uri: photo().uri });
  expect(capturePhotoOnDemand).toHaveBeenCalledTimes(1);
  expect(told()).toMatchObject({ outcome: 'shown', duration_ms: 650 });
  await rerender(<Camera stream={null} />);
  expect(snapshot.phase).toBe('captured');
  // The end of the stream does not restart the hold timer, which depends on the photo's address
  // and on whether it is kept.
  await pass(60_000);
  expect(snapshot.phase).toBe('idle');
  expect(photo().exists).toBe(false);
});

it('keeps a saved photo until it is discarded, and its file for whoever still reads it', async () => {
  await renderInApp(<Camera stream={STREAM} />);
  await press('primary');
  await pass(650);
  await press('save');
  expect(gallery.add).toHaveBeenCalledWith(photo().uri);
  // Twice the hold time: saving has marked the address as kept, which cleared the timer.
  await pass(120_000);
  expect(snapshot.phase).toBe('captured');
  await press('discard');
  expect(snapshot.phase).toBe('idle');
  // Saving also noted the address as handed on, so the reset skips the deletion.
  expect(photo().exists).toBe(true);
});

it('drops a photo that comes after the stream has gone, without a word', async () => {
  const { rerender } = await renderInApp(<Camera stream={STREAM} />);
  await press('primary');
  // A different object is a new stream, and that resets the holder while the capture is still
  // running.
  await rerender(<Camera stream={{}} />);
  await pass(650);
  expect(snapshot.phase).toBe('idle');
  // The mocked download did write the file, so its absence shows that the late photo was cleaned
  // up.
  expect(photo().exists).toBe(false);
  expect(told()).toMatchObject({ outcome: 'abandoned', end_reason: 'feed_lost' });
  expect(screen.queryByTestId('toast')).toBeNull();
});

it('says at once that the printer took no photo', async () => {
  jest.mocked(capturePhotoOnDemand).mockRejectedValue(new PhotoOnDemandError('late', 'TIMEOUT'));
  await renderInApp(<Camera stream={STREAM} />);
  await press('primary');
  // No time has to pass: a rejection ends Promise.all without waiting for the 650 ms sleep.
  expect(snapshot.phase).toBe('idle');
  expect(screen.getByText("Couldn't capture the snapshot. Please try again.")).toBeOnTheScreen();
  expect(told()).toMatchObject({ outcome: 'failed', fail_reason: 'TIMEOUT' });
});
