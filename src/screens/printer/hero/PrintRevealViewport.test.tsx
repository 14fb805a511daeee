/*
 * Checks which picture the viewport falls back to when a photo fails to load, and when it returns
 * to the photo. Both tests send the image an error event by hand and then read the address of the
 * image that is drawn.
 */
import { onlineManager } from '@tanstack/react-query';
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';

import { renderInApp } from '../../../ui/testing';
import { PrintRevealViewport } from './PrintRevealViewport';

/**
 * Looks the image up anew at each call, since the fallback may replace the element.
 */
const shown = () => screen.getByTestId('hero-picture').queryAll(({ props }) => props.source?.[0]?.uri)[0]!;
/**
 * The signature changes the query alone, so '1' and '2' address the same photo.
 */
const viewport = (signature: string, photo = 'data:photo') => (
  <PrintRevealViewport
    picture={{ state: 'ready', uri: `${photo}?signature=${signature}`, takenAt: null, standInUri: 'data:model' }}
    standIn={null}
    isOffline={false}
    onAspect={jest.fn()}
  />
);

it('shows the model in place of a photo that is gone, also when its address has been signed anew', async () => {
  const { rerender } = await renderInApp(viewport('1'));
  expect(shown().props.source[0].uri).toBe('data:photo?signature=1');
  await act(() => fireEvent(shown(), 'error', { nativeEvent: { error: 'gone' } }));
  expect(shown().props.source[0].uri).toBe('data:model');
  await rerender(viewport('2'));
  expect(shown().props.source[0].uri).toBe('data:model');
  expect(screen.queryByTestId('hero-picture-failed')).toBeNull();
});

it('shows a photo that was out of reach as soon as the network is back', async () => {
  // With fetch failing no copy can be stored, so the photo is drawn from its https address first.
  const service = jest.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('Network request failed'));
  await renderInApp(viewport('1', 'https://media.test/photo.jpg'));
  await waitFor(() => expect(shown().props.source[0].uri).toMatch(/^https:/));
  await act(() => fireEvent(shown(), 'error', { nativeEvent: { error: 'offline' } }));
  expect(shown().props.source[0].uri).toBe('data:model');

  service.mockImplementation(async () => new Response('\x89PNG\0'));
  // Goes offline first because onlineManager tells its listeners only of a change; setting true
  // alone would start nothing.
  await act(async () => [false, true].forEach((isOnline) => onlineManager.setOnline(isOnline)));
  await waitFor(() => expect(shown().props.source[0].uri).toMatch(/^file:.*jpg$/));
  service.mockRestore();
});
