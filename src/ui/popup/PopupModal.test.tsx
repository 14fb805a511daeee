/*
 * Checks how the popup closes and who decides whether it shows. Each case renders through
 * `renderPopup`, then shows the popup either through its handle or through the `visible` prop, and
 * closes it by the backdrop or the back button. The handle is filled only once the popup has
 * mounted, so a case reads `popup.current` after the render.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { createRef } from 'react';
import { Text } from 'react-native';

import { PopupModal, type PopupHandle, type PopupModalProps } from './PopupModal';
import { renderInApp } from '../testing';

async function renderPopup(props: Partial<PopupModalProps>) {
  const popup = createRef<PopupHandle>();
  await renderInApp(
    <PopupModal modalRef={popup} title="Sort prints" {...props}>
      <Text>content</Text>
    </PopupModal>,
  );
  return popup;
}

const pressBackdrop = () => fireEvent.press(screen.getByTestId('popup-backdrop', { includeHiddenElements: true }));

/**
 * Climbs from the content to the element of type `Modal`, where the back button arrives as
 * `requestClose`. Without such an element the climb ends at the root.
 */
function pressBack() {
  let node = screen.getByText('content');
  while (node.type !== 'Modal' && node.parent) {
    node = node.parent;
  }
  return fireEvent(node, 'requestClose');
}

describe('popup', () => {
  it('closes once when its owner closes it again from the callback', async () => {
    // `popup` is declared below this callback, which works because the callback runs only after
    // the press. The nested `close` returns early, so the count stays at 1.
    const onClose = jest.fn(() => popup.current?.close());
    const popup = await renderPopup({ onClose });
    await act(async () => popup.current?.present());
    expect(screen.getByText('content')).toBeOnTheScreen();

    await pressBackdrop();
    expect(onClose).toHaveBeenCalledTimes(1);
    expect(screen.queryByText('content')).toBeNull();
  });

  it('stays until its owner hides it when the owner controls it', async () => {
    const onClose = jest.fn();
    await renderPopup({ visible: true, onClose });
    await pressBackdrop();
    expect(onClose).toHaveBeenCalledTimes(1);
    expect(screen.getByText('content')).toBeOnTheScreen();
  });

  it('cannot be presented while its owner hides it', async () => {
    const popup = await renderPopup({ visible: false });
    // With `visible` given, `present` stores false, and `visible` decides what shows anyway.
    await act(async () => popup.current?.present());
    expect(screen.queryByText('content')).toBeNull();
  });

  it('leaves only the back button when it is not dismissable', async () => {
    const onClose = jest.fn();
    await renderPopup({ visible: true, dismissable: false, onClose });
    await pressBackdrop();
    expect(onClose).not.toHaveBeenCalled();
    await pressBack();
    expect(onClose).toHaveBeenCalledTimes(1);
  });
});
