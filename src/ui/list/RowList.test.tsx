import { act, fireEvent, screen } from '@testing-library/react-native';
import { createRef } from 'react';
import { Text } from 'react-native';

import { renderInApp } from '../testing';
import { RowList, type RowListProps, type RowListRef } from './RowList';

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
