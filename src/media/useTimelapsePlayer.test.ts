/*
 * Checks the reducer behind the timelapse player by folding lists of events over it, with no
 * player or component involved.
 */
import { nextFilmState } from './useTimelapsePlayer';

type Event = Parameters<typeof nextFilmState>[1];

/**
 * The fold may begin with an empty object because a source event discards the old state and
 * returns the untouched one.
 */
const after = (...events: Event[]) =>
  events.reduce(nextFilmState, nextFilmState({} as Parameters<typeof nextFilmState>[0], { type: 'source' }));
const at = (position: number): Event => ({ type: 'time', position, duration: 60 });

it('stays where the user has moved it until the player says where it is', () => {
  expect(after(at(10), { type: 'seek', seconds: 40 })).toMatchObject({ position: 10, target: 40 });
  // A time report clears the target whatever its value: 39.9 does not equal 40, yet the position
  // follows the player again.
  expect(after(at(10), { type: 'seek', seconds: 40 }, at(39.9))).toMatchObject({ position: 39.9, target: null });
  expect(after({ type: 'end' }, { type: 'seek', seconds: 40 }).hasEnded).toBe(false);
});

it('has been ready once for each film, also while it waits for more of it', () => {
  const ready: Event = { type: 'status', status: 'readyToPlay' };
  const waiting: Event = { type: 'status', status: 'loading' };
  expect(after(ready, waiting).isReady).toBe(true);
  expect(after(ready, { type: 'source' }, waiting).isReady).toBe(false);
  expect(after({ type: 'status', status: 'error' }, ready).hasFailed).toBe(false);
});
