import type { BottomSheetModalProps } from '@gorhom/bottom-sheet';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { createRef, type ReactNode } from 'react';
import { View } from 'react-native';

import '../../i18n/i18n';
import { FilterTray } from './FilterTray';

let mockSheet: BottomSheetModalProps;

jest.mock('@gorhom/bottom-sheet', () => {
  const Box = ({ children }: { children: ReactNode }) => children;
  return {
    BottomSheetModal(props: BottomSheetModalProps) {
      mockSheet = props;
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

async function renderTray() {
  const onOpen = jest.fn();
  const onApply = jest.fn();
  await render(
    <FilterTray sheetRef={createRef()} onOpen={onOpen} onReset={jest.fn()} onApply={onApply} testID="tray">
      <View />
    </FilterTray>,
  );
  return { onOpen, onApply };
}

const animate = (from: number, to: number) => act(async () => mockSheet.onAnimate!(from, to, 0, 0));
const arrive = (index: number) => act(async () => mockSheet.onChange!(index, 0, 0));
const apply = () => fireEvent.press(screen.getByTestId('tray-apply'));

describe('filter tray', () => {
  it('tells each opening once, as it starts', async () => {
    const { onOpen } = await renderTray();
    await animate(-1, 0);
    expect(onOpen).toHaveBeenCalledTimes(1);
    await arrive(0);
    await animate(0, -1);
    await arrive(-1);
    expect(onOpen).toHaveBeenCalledTimes(1);
    await animate(-1, 0);
    expect(onOpen).toHaveBeenCalledTimes(2);
  });

  it('tells an opening without motion, of which the sheet only reports the end', async () => {
    const { onOpen } = await renderTray();
    await arrive(0);
    await arrive(-1);
    await arrive(0);
    expect(onOpen).toHaveBeenCalledTimes(2);
  });

  it('applies nothing any more once it is closing', async () => {
    const { onApply } = await renderTray();
    await animate(-1, 0);
    await apply();
    await animate(0, -1);
    await apply();
    expect(onApply).toHaveBeenCalledTimes(1);
  });
});
