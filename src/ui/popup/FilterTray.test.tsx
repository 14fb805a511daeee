import type { BottomSheetModalProps } from '@gorhom/bottom-sheet';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { createRef, type FC, type ReactElement, type ReactNode, type Ref } from 'react';
import { View } from 'react-native';

import '../../i18n/i18n';
import type { BackListener } from '../../platform/backTypes';
import type { BottomSheetBackdropProps } from './BottomSheetBackdrop';
import { FilterTray, type TrayHandle } from './FilterTray';
import { areScreensCovered, uncoverScreens } from './screenCovers';

/**
 * Props of the latest render, so that `move` and `end` reach the current callbacks. The `mock`
 * prefix is what lets a `jest.mock` factory refer to outside variables.
 */
let mockSheet: BottomSheetModalProps;
const mockModal = { present: jest.fn(), dismiss: jest.fn() };

jest.mock('@gorhom/bottom-sheet', () => {
  const { useImperativeHandle } = jest.requireActual<typeof import('react')>('react');
  const Box = ({ children }: { children: ReactNode }) => children;
  return {
    BottomSheetModal({ ref, ...props }: BottomSheetModalProps & { ref: Ref<unknown> }) {
      mockSheet = props;
      useImperativeHandle(ref, () => mockModal);
      // Rendered without a check, so a tray under test must be given both `onReset` and `onApply`;
      // with one missing there is no footer component.
      const Footer = props.footerComponent!;
      return (
        <>
          {props.children as ReactNode}
          <Footer animatedFooterPosition={{} as never} />
        </>
      );
    },
    BottomSheetFooter: Box,
    BottomSheetScrollView: Box,
  };
});

const mockBack = new Set<BackListener>();
jest.mock('../../platform/back', () => ({
  addBackListener: (listener: BackListener) => {
    mockBack.add(listener);
    return () => mockBack.delete(listener);
  },
}));

async function renderTray() {
  const onOpen = jest.fn();
  const onApply = jest.fn();
  const tray = createRef<TrayHandle>();
  const { unmount } = await render(
    <FilterTray sheetRef={tray} onOpen={onOpen} onReset={jest.fn()} onApply={onApply} testID="tray">
      <View />
    </FilterTray>,
  );
  const present = () => act(async () => tray.current!.present());
  const dismiss = () => act(async () => tray.current!.dismiss());
  return { onOpen, onApply, present, dismiss, unmount };
}

/** The sheet has left its closed place, or is back there. */
const move = (isInSight: boolean) =>
  act(async () => {
    // Called as a plain function and never rendered: only the `onSight` prop of the element is
    // wanted, so empty props will do.
    const backdrop = (mockSheet.backdropComponent as FC<object>)({}) as ReactElement<BottomSheetBackdropProps>;
    backdrop.props.onSight(isInSight);
  });
/** The library has taken the sheet away. */
const end = () => act(async () => mockSheet.onDismiss!());
const apply = () => fireEvent.press(screen.getByTestId('tray-apply'));

// `mockModal` is shared by all cases, and their call counts start from zero only because of this.
beforeEach(() => jest.clearAllMocks());

describe('filter tray', () => {
  it('tells each opening once, and opens again when it is asked to while it closes', async () => {
    const { onOpen, present, dismiss } = await renderTray();
    await present();
    await move(true);
    await present();
    expect(onOpen).toHaveBeenCalledTimes(1);
    await dismiss();
    // The sheet is still mounted here, so the tray counts as open again and tells `onOpen`, but
    // the library is not asked yet. That second request waits for `onDismiss`, which `end` plays.
    await present();
    expect(onOpen).toHaveBeenCalledTimes(2);
    expect(mockModal.present).toHaveBeenCalledTimes(1);
    await move(false);
    await end();
    expect(mockModal.present).toHaveBeenCalledTimes(2);
  });

  it('applies nothing any more once it is closing', async () => {
    const { onApply, present, dismiss } = await renderTray();
    await present();
    await move(true);
    await apply();
    await dismiss();
    await apply();
    expect(onApply).toHaveBeenCalledTimes(1);
  });

  it('goes with its owner, also before it has moved', async () => {
    const { present, unmount } = await renderTray();
    await present();
    await unmount();
    // The sheet never came into sight, so the usual way of closing would still wait; the dismissal
    // comes from the cleanup on unmount.
    expect(mockModal.dismiss).toHaveBeenCalledTimes(1);
    expect(areScreensCovered()).toBe(false);
  });

  it.each([
    ['the back button', () => expect([...mockBack].map((listener) => listener())).toEqual([true])],
    ['a link', () => uncoverScreens(() => {})],
  ])('is closed by %s before it has moved, and goes once it has', async (_name, close) => {
    const { present } = await renderTray();
    await present();
    await act(async () => close());
    expect(areScreensCovered()).toBe(false);
    expect(mockBack.size).toBe(0);
    // The tray has already let go of the back button and the screens behind, while its sheet is
    // left alone until it has moved.
    expect(mockModal.dismiss).not.toHaveBeenCalled();
    await move(true);
    expect(mockModal.dismiss).toHaveBeenCalledTimes(1);
  });
});
