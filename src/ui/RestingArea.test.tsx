import { act, fireEvent, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { DECISION_MS } from './decisionTime';
import { ModalWindow } from './popup/ModalWindow';
import { RestingArea } from './RestingArea';
import { taps } from './taps';
import { renderInApp } from './testing';
import { Touchable } from './Touchable';

jest.mock('./TouchCover', () => {
  const { Text: Words } = jest.requireActual<typeof import('react-native')>('react-native');
  return { TouchCover: () => <Words>resting</Words> };
});

const onPress = jest.fn();
const area = (value: string) => (
  <RestingArea of={value}>
    <Touchable onPress={onPress} testID="button">
      <Text>{value}</Text>
    </Touchable>
  </RestingArea>
);
const isResting = () => screen.queryByText('resting') !== null;
const wait = (ms: number) => act(async () => jest.advanceTimersByTime(ms));

beforeEach(() => {
  jest.useFakeTimers();
  onPress.mockClear();
});
afterEach(() => jest.useRealTimers());

test('rests for a moment after each change, also when one takes back another', async () => {
  const { rerender } = await renderInApp(area('pause'));
  expect(isResting()).toBe(false);
  await rerender(area('resume'));
  expect(isResting()).toBe(true);
  await wait(DECISION_MS - 1);
  await rerender(area('pause'));
  await wait(DECISION_MS);
  expect(isResting()).toBe(true);
  await wait(1);
  expect(isResting()).toBe(false);
});

test('a press that began before the change answers nothing, and a screen reader works at once', async () => {
  const { rerender } = await renderInApp(area('pause'));
  const byTouch = { nativeEvent: { changedTouches: [] } };
  const button = () => screen.getByTestId('button');
  await fireEvent(button(), 'touchStart', byTouch);
  await rerender(area('abort'));
  await fireEvent.press(button(), byTouch);
  expect(onPress).not.toHaveBeenCalled();
  await fireEvent(button(), 'click', { nativeEvent: {} });
  expect(onPress).toHaveBeenCalledTimes(1);

  await fireEvent(button(), 'touchStart', byTouch);
  await fireEvent.press(button(), byTouch);
  expect(onPress).toHaveBeenCalledTimes(2);
});

test('a press in a window over the area counts, whatever changes behind it', async () => {
  const question = (behind: string) => (
    <RestingArea of={behind} testID="area">
      <ModalWindow visible label="Pause?" onRequestClose={() => {}}>
        <Touchable onPress={onPress} testID="yes" />
      </ModalWindow>
    </RestingArea>
  );
  const byTouch = { nativeEvent: { changedTouches: [] } };
  const { rerender } = await renderInApp(question('layer 1'));
  await fireEvent(screen.getByTestId('area'), 'touchStart', byTouch);
  await rerender(question('layer 2'));
  await fireEvent.press(screen.getByTestId('yes'), byTouch);
  expect(onPress).toHaveBeenCalledTimes(1);
});

test('a control that glides over the edge of the cover answers no touch either', async () => {
  const byTouch = { nativeEvent: { changedTouches: [] } };
  const tap = async (atMs: number) => {
    taps.begin({ x: 0, y: 0, atMs });
    await fireEvent(screen.getByTestId('button'), 'touchStart', byTouch);
    await fireEvent.press(screen.getByTestId('button'), byTouch);
  };
  const { rerender } = await renderInApp(area('first job'));
  await rerender(area('second job'));
  await tap(0);
  expect(onPress).not.toHaveBeenCalled();
  await wait(DECISION_MS + 1);
  await tap(DECISION_MS);
  expect(onPress).toHaveBeenCalledTimes(1);
});
