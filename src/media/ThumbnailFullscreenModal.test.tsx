import { screen, userEvent } from '@testing-library/react-native';

import { renderInApp } from '../ui/testing';
import { ThumbnailFullscreenModal } from './ThumbnailFullscreenModal';

it('shows the picture while its owner wants it, and asks him to close it', async () => {
  const onClose = jest.fn();
  const viewer = (visible: boolean) => (
    <ThumbnailFullscreenModal uri="file:///photo.jpg" visible={visible} onClose={onClose} />
  );
  const { rerender } = await renderInApp(viewer(false));
  expect(screen.queryByTestId('fullscreen-image')).toBeNull();
  await rerender(viewer(true));
  expect(screen.getByTestId('fullscreen-image')).toBeTruthy();
  await userEvent.press(screen.getByRole('button', { name: 'Close' }));
  expect(onClose).toHaveBeenCalledTimes(1);
  expect(screen.getByTestId('fullscreen-image')).toBeTruthy();
});
