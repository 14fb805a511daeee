import { act, fireEvent, screen } from '@testing-library/react-native';

import { whenDrawn } from '../platform/whenDrawn';
import { DECISION_MS } from './decisionTime';
import { InSight } from './InSight';
import { type PressEffect, taps } from './taps';
import { renderInApp } from './testing';
import { Touchable } from './Touchable';

const FRAME_MS = 1;
const BY_FINGER = { nativeEvent: { changedTouches: [] } };

const onPress = jest.fn();
const button = (effect: PressEffect = 'switches') => <Touchable effect={effect} onPress={onPress} testID="button" />;
const pass = (ms: number) => act(async () => jest.advanceTimersByTime(ms));

/** Gives whether the app, which hears of it now, answers a tap of that time. */
async function isAnswered(atMs = performance.now()) {
  onPress.mockClear();
  taps.begin({ x: 0, y: 0, atMs });
  await fireEvent(screen.getByTestId('button'), 'touchStart', BY_FINGER);
  await fireEvent.press(screen.getByTestId('button'), BY_FINGER);
  taps.end(null);
  return onPress.mock.calls.length > 0;
}

beforeEach(() => {
  jest.useFakeTimers();
  onPress.mockClear();
});
afterEach(() => jest.useRealTimers());

test.each<[string, tap: number, heardAt: number, answers: boolean]>([
  ['before it can have been read, also when a busy app hears of it late', DECISION_MS - 1, 5000, false],
  ['as soon as it can have been read', DECISION_MS, DECISION_MS, true],
  ['in the future, by a clock of its own', 5000, 10, true],
  ['long ago, by a clock of its own', 10, 15_000, true],
])('a switch is tapped %s', async (_when, tapMs, heardMs, answers) => {
  await renderInApp(button());
  await pass(FRAME_MS);
  const drawnMs = performance.now();
  await pass(heardMs);
  expect(await isAnswered(drawnMs + tapMs)).toBe(answers);
});

test('a switch counts from its frame, however late a busy app hears of it', async () => {
  jest.mocked(whenDrawn).mockImplementationOnce((tell) => {
    const timer = setTimeout(tell, DECISION_MS, performance.now());
    return () => clearTimeout(timer);
  });
  await renderInApp(button());
  await pass(DECISION_MS);
  expect(await isAnswered()).toBe(true);
});

test('what has just come answers a screen reader, and whoever only wants to go somewhere', async () => {
  const { rerender } = await renderInApp(button());
  await fireEvent(screen.getByTestId('button'), 'click', { nativeEvent: {} });
  expect(onPress).toHaveBeenCalledTimes(1);
  await rerender(button('leads'));
  expect(await isAnswered()).toBe(true);
  await pass(DECISION_MS);
  await rerender(button());
  expect(await isAnswered()).toBe(false);
});

test.each([
  ['known', true],
  ['new again', false],
])('what was made before it is shown counts from then, and is %s when it comes back', async (_as, comesBack) => {
  const pane = (isShown: boolean) => (
    <InSight isShown={isShown} comesBack={comesBack}>
      {button()}
    </InSight>
  );
  const { rerender } = await renderInApp(pane(false));
  await pass(FRAME_MS + DECISION_MS);
  await rerender(pane(true));
  await pass(DECISION_MS);
  expect(await isAnswered()).toBe(false);
  await pass(FRAME_MS);
  expect(await isAnswered()).toBe(true);
  await rerender(pane(false));
  await rerender(pane(true));
  expect(await isAnswered()).toBe(comesBack);
});
