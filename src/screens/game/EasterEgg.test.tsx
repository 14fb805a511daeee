/*
 * Plays one whole run on fake timers: title, tap on a defect, a stay in the background, loss of
 * all lives, and retry. The steps build on each other, so their order and the times passed must
 * stay in tune.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { AppState, type AppStateStatus } from 'react-native';

import { areScreensCovered } from '../../ui/popup/screenCovers';
import { renderInApp } from '../../ui/testing';
import { EasterEgg } from './EasterEgg';
import { TICK_MS } from './gameRules';

const pass = (ms: number) => act(async () => jest.advanceTimersByTime(ms));

it('runs from the title to the end of a run and on, and stands still in the background', async () => {
  jest.useFakeTimers();
  // The spy has to be in place before the render, or the listeners registered on mount would not
  // be recorded.
  const onChange = jest.spyOn(AppState, 'addEventListener');
  await renderInApp(<EasterEgg />);
  expect(areScreensCovered()).toBe(true);
  await pass(10_000);
  await fireEvent.press(screen.getByText('[ TAP TO START ]'));

  const defects = () => screen.getAllByRole('button', { name: /ISLAND|VOID|WOBBLE|PEEL/ });
  const count = defects().length;
  await fireEvent(defects()[0]!, 'touchStart');
  expect(defects()).toHaveLength(count - 1);

  // Hands the new state to every recorded change listener, as the system would.
  const goTo = (state: AppStateStatus) =>
    act(async () => onChange.mock.calls.forEach(([type, listener]) => type === 'change' && listener(state)));
  await goTo('background');
  await pass(60_000);
  await goTo('active');
  // The minute in the background must not count: the layer cures only on the tick that completes
  // 5000 ms of play, and the defects left then cost two lives.
  await pass(5000 - TICK_MS);
  expect(screen.getByText('♥♥♥')).toBeOnTheScreen();
  await pass(TICK_MS);
  expect(screen.getByText('♥♡♡')).toBeOnTheScreen();

  await pass(5000);
  expect(screen.getByText('MAX COMBO')).toBeOnTheScreen();
  expect(screen.getByText('NEW RECORD!')).toBeOnTheScreen();
  // the player was about to tap a defect
  await fireEvent.press(screen.getByText('[ TAP TO RETRY ]'));
  expect(screen.getByText('MAX COMBO')).toBeOnTheScreen();
  await pass(1000);
  await fireEvent.press(screen.getByText('[ TAP TO RETRY ]'));
  expect(screen.getByText('♥♥♥')).toBeOnTheScreen();
});
