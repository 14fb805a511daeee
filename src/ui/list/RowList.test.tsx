import { act, fireEvent, screen } from '@testing-library/react-native';
import { createRef } from 'react';
import { Text } from 'react-native';

import { DECISION_MS } from '../decisionTime';
import { renderInApp } from '../testing';
import { RowList, type RowListProps, type RowListRef } from './RowList';

jest.mock('../TouchCover', () => {
  const { Text: Words } = jest.requireActual<typeof import('react-native')>('react-native');
  return { TouchCover: () => <Words>resting</Words> };
});

const HEIGHT = 100;
const numbers = (count: number) => Array.from({ length: count }, (_, index) => index);
const shown = () => screen.getAllByText(/^row /).map(({ props }) => Number(String(props.children).slice(4)));
const scrollTo = (y: number) => fireEvent.scroll(screen.getByTestId('list'), { nativeEvent: { contentOffset: { y } } });

const list = (props: Partial<RowListProps<number>> = {}) => (
  <RowList
    rows={numbers(1000)}
    keyOf={String}
    usualHeight={() => HEIGHT}
    renderRow={(row) => <Text>{`row ${row}`}</Text>}
    testID="list"
    {...props}
  />
);

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());
/** Each frame draws a row more. */
async function settle() {
  for (let frame = 0; frame < 10; frame += 1) await act(async () => jest.advanceTimersByTime(20));
}

it('draws what is seen and a little more, wherever the user is', async () => {
  const rows = numbers(1000);
  const onSeen = jest.fn();
  await renderInApp(list({ rows, onSeen }));
  await fireEvent(screen.getByTestId('list'), 'layout', { nativeEvent: { layout: { height: 800 } } });
  for (const [y, first] of [
    [0, 0],
    [50_000, 500],
    [20_000, 200],
  ] as const) {
    await scrollTo(y);
    expect(shown()).toEqual(expect.arrayContaining([first, first + 7]));
    expect(onSeen.mock.lastCall[0]).toContain(first);
    await settle();
    expect(shown()).toContain(first + 11);
    expect(shown().length).toBeLessThan(30);
  }
  await scrollTo(99_200);
  await settle();
  expect(shown().at(-1)).toBe(999);
});

it('tells at once of the few rows that a search has left', async () => {
  const onSeen = jest.fn();
  const { rerender } = await renderInApp(list({ onSeen }));
  await settle();
  await rerender(list({ rows: [999], onSeen }));
  expect(onSeen).toHaveBeenLastCalledWith([999]);
});

it('asks once for more before each end', async () => {
  const onNearEnd = jest.fn();
  const { rerender } = await renderInApp(list({ rows: numbers(60), onNearEnd }));
  await settle();
  expect(onNearEnd).not.toHaveBeenCalled();
  await scrollTo(5000);
  await settle();
  await scrollTo(5100);
  await settle();
  expect(onNearEnd).toHaveBeenCalledTimes(1);
  await rerender(list({ rows: numbers(65), onNearEnd }));
  await settle();
  expect(onNearEnd).toHaveBeenCalledTimes(2);
});

it('keeps its place when the rows above it are higher than usual', async () => {
  const ref = createRef<RowListRef>();
  const rows = numbers(1000);
  await renderInApp(list({ rows, ref }));
  await settle();
  for (const row of screen.getAllByText(/^row /)) {
    await fireEvent(row.parent!, 'layout', { nativeEvent: { layout: { height: 2 * HEIGHT } } });
  }
  await scrollTo(2000);
  await settle();
  // ten rows of twice the height
  expect(shown()).toContain(10);
});

it.each([
  ['another row comes to the top', 0, [-1, ...numbers(20)], true],
  ['one above has left', 0, numbers(20).slice(1), true],
  ['one far below has left', 0, numbers(19), false],
  ['a row joins above what is read, and the list scrolls with it', 450, [-1, ...numbers(20)], false],
  ['one that is read has left', 450, numbers(20).filter((row) => row !== 6), true],
])('rests only when other rows have come under the finger: %s', async (_, y, rows, isResting) => {
  const { rerender } = await renderInApp(list({ rows: numbers(20), holdsPlace: true, glides: true }));
  await fireEvent(screen.getByTestId('list'), 'layout', { nativeEvent: { layout: { height: 500 } } });
  await scrollTo(y);
  await settle();
  await rerender(list({ rows, holdsPlace: true, glides: true }));
  expect(screen.queryByText('resting') !== null).toBe(isResting);
  await act(async () => jest.advanceTimersByTime(DECISION_MS + 1));
  expect(screen.queryByText('resting')).toBeNull();
});

it('never lets another row take the place of the one under the finger', async () => {
  const onPress = jest.fn();
  const renderRow = (row: number) => <Text onPress={() => onPress(row)}>{`row ${row}`}</Text>;
  const { rerender } = await renderInApp(list({ renderRow }));
  await settle();
  const touched = screen.getByText('row 3');
  await fireEvent(touched, 'touchStart');
  await rerender(list({ renderRow, rows: numbers(1000).filter((row) => row !== 3) }));
  await settle();
  await fireEvent.press(touched);
  expect(onPress).not.toHaveBeenCalled();
});
