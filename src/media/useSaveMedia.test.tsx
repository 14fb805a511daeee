/*
 * Presses save and share on a mounted owner of the hook, with the gallery and the share sheet
 * replaced, and checks what reaches them, the toast and the statistics. Each test passes its own
 * `resolve`, which decides when the file is there.
 */
import { act, screen } from '@testing-library/react-native';
import { View } from 'react-native';

import { gallery } from '../platform/gallery.jest';
import { shareFile } from '../platform/shareFile.jest';
import { clearStats, getAnalyticsStats } from '../telemetry/stats';
import { renderInApp } from '../ui/testing';
import type { MediaKind } from './mediaType';
import { type ResolveMedia, type SaveMediaActions, useSaveMedia } from './useSaveMedia';

let actions: SaveMediaActions;

function Owner({ resolve, kind }: { resolve: ResolveMedia; kind: MediaKind }) {
  // Every render stores the newest actions, so the tests see the current flags.
  actions = useSaveMedia(resolve, kind, 'nats');
  return <View />;
}

const open = (resolve: ResolveMedia, kind: MediaKind = 'image') => renderInApp(<Owner resolve={resolve} kind={kind} />);
/**
 * Looks the action up at the moment of the press, so a second press uses the handler of the latest
 * render.
 */
const press = (action: 'onSave' | 'onShare') => act(async () => actions[action]());
const told = () => getAnalyticsStats().find(({ name }) => name === 'media_exported');

beforeEach(() => {
  clearStats();
  jest.clearAllMocks();
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  jest.spyOn(console, 'log').mockImplementation(() => {});
});

it('saves once however often it is pressed', async () => {
  // `arrive` is filled in only when the hook calls `resolve`, so a test has to press before it
  // lets the file arrive.
  let arrive: (uri: string) => void = () => {};
  await open(() => new Promise((resolve) => (arrive = resolve)));
  await press('onSave');
  // The first press still waits for its file, so this one has to be ignored: one gallery entry and
  // one counted export follow.
  await press('onSave');
  expect(actions).toMatchObject({ saving: true, sharing: false });
  await act(async () => arrive('file:///cache/photo.jpg'));
  expect(gallery.add.mock.calls).toEqual([['file:///cache/photo.jpg']]);
  expect(screen.getByText('Snapshot saved to your photos.')).toBeOnTheScreen();
  expect(actions.saving).toBe(false);
  expect(told()).toMatchObject({ count: 1, lastProperties: { action: 'save', outcome: 'success', cause: null } });
});

// Each row breaks one step for a single call: the permission, the writing or the sharing. The
// failure has to appear both as a cause in the statistics and as a toast.
it.each([
  ['a forbidden gallery', () => gallery.allowsAdding.mockResolvedValueOnce(false), 'onSave', 'permission'],
  ['a full phone', () => gallery.add.mockRejectedValueOnce(new Error('ENOSPC')), 'onSave', 'writeFailed'],
  ['a phone that shares nothing', () => shareFile.mockResolvedValueOnce(false), 'onShare', 'sharingUnavailable'],
] as const)('%s is said', async (_case, breakIt, action, cause) => {
  breakIt();
  await open(async () => 'file:///cache/photo.jpg');
  await press(action);
  expect(told()?.lastProperties).toMatchObject({ outcome: 'failed', cause });
  expect(screen.getByTestId('toast')).toBeOnTheScreen();
});

it('says nothing to somebody who has left before the file was there', async () => {
  let arrive: (uri: string) => void = () => {};
  const { unmount } = await open(() => new Promise((resolve) => (arrive = resolve)));
  await press('onShare');
  await unmount();
  // The file comes although the request was aborted, as `resolve` here pays no heed to its signal.
  // The hook itself has to stop before it shares, and neither success nor failure is counted.
  await act(async () => arrive('file:///cache/photo.jpg'));
  expect(shareFile).not.toHaveBeenCalled();
  expect(told()).toBeUndefined();
});
