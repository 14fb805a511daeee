import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { Profiler, type ReactElement } from 'react';

import { reportMediaDownloadProgress } from '../lib/downloadProgress';
import { renderInApp } from '../ui/testing';
import { clearAssetCache } from './assetCache';
import { CachedImage } from './CachedImage';
import { remoteMediaId } from './cacheIdentity';

const PICTURE = 'https://media.test/a.png?Signature=s';

const fetchMock = jest.spyOn(globalThis, 'fetch');
const picture = () => screen.getByLabelText('a print');
const shownUri = () => picture().props.source[0]?.uri;
const layout = { nativeEvent: { layout: { x: 0, y: 0, width: 90, height: 60 } } };

let answer: (response: Response) => void;

beforeEach(async () => {
  await clearAssetCache();
  fetchMock.mockReset().mockImplementation(() => new Promise((resolve) => (answer = resolve)));
});

async function renderAndRequest(element: ReactElement) {
  await renderInApp(element);
  await waitFor(() => expect(fetchMock).toHaveBeenCalled());
}

it('shows the copy on the device, and the download until the picture is there', async () => {
  await renderAndRequest(<CachedImage source={PICTURE} loader accessibilityLabel="a print" />);
  await fireEvent(screen.getByTestId('media-loader'), 'layout', layout);
  const { key } = remoteMediaId(PICTURE);
  await act(async () => reportMediaDownloadProgress(key, 5, 10));
  expect(screen.getByRole('progressbar').props['aria-valuenow']).toBe(50);

  await act(async () => answer(new Response('\x89PNG\0')));
  await waitFor(() => expect(shownUri()).toMatch(/^file:.*\.png$/));
  expect(screen.getByRole('progressbar')).toBeTruthy();
  await fireEvent(picture(), 'load', { nativeEvent: {} });
  expect(screen.queryByRole('progressbar')).toBeNull();
});

it('leaves a picture that cannot be stored to the image view, and ends its loader when that fails too', async () => {
  fetchMock.mockImplementation(async () => new Response('', { status: 403 }));
  await renderAndRequest(<CachedImage source={PICTURE} loader accessibilityLabel="a print" />);
  await waitFor(() => expect(shownUri()).toBe(PICTURE), { timeout: 3000 });
  await fireEvent(picture(), 'error', { nativeEvent: { error: 'refused' } });
  expect(screen.queryByTestId('media-loader')).toBeNull();
});

it('shows no loader any more for a picture of which nothing comes', async () => {
  jest.useFakeTimers();
  fetchMock.mockImplementation(
    (_url, init) => new Promise((_resolve, reject) => init!.signal!.addEventListener('abort', reject)),
  );
  await renderInApp(<CachedImage source={PICTURE} loader accessibilityLabel="a print" />);
  await act(() => jest.advanceTimersByTimeAsync(60_000));
  expect(screen.getByTestId('media-loader')).toBeTruthy();
  await act(() => jest.advanceTimersByTimeAsync(2000));
  expect(screen.queryByTestId('media-loader')).toBeNull();
  jest.useRealTimers();
});

it('is not drawn anew while bytes arrive', async () => {
  const onRender = jest.fn();
  await renderAndRequest(
    <Profiler id="avatar" onRender={onRender}>
      <CachedImage source={PICTURE} accessibilityLabel="a print" />
    </Profiler>,
  );
  onRender.mockClear();
  for (let received = 1; received < 10; received += 1) {
    await act(async () => reportMediaDownloadProgress(remoteMediaId(PICTURE).key, received, 10));
  }
  expect(onRender).not.toHaveBeenCalled();
  await act(async () => answer(new Response('\x89PNG\0')));
  await waitFor(() => expect(shownUri()).toMatch(/^file:/));
  expect(onRender).toHaveBeenCalledTimes(1);
});
