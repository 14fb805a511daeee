import { dragIntent, followedTravel, isDrawerOpenAfterRelease, paneAfterRelease, releaseVelocity } from './dragRules';

it.each([
  [15, 0, 'undecided'],
  [15, 12, 'undecided'],
  [16, 0, 'sideways'],
  [-16, 12, 'sideways'],
  [0, 13, 'other'],
  [15, -13, 'other'],
  // a quick hand: the first that is heard of it
  [120, 40, 'sideways'],
  [-60, 120, 'other'],
])('a finger that went %d to the side and %d down is %s', (dx, dy, intent) => {
  expect(dragIntent(dx, dy)).toBe(intent);
});

it('sets off without a jump, never runs ahead of the finger, and catches up with it', () => {
  const steps = Array.from({ length: 60 }, (_, travel) => followedTravel(travel) - followedTravel(travel - 1));
  expect(Math.max(...steps)).toBeLessThan(2);
  expect(Math.min(...steps)).toBeGreaterThanOrEqual(0);
  expect(followedTravel(15)).toBeCloseTo(0);
  expect([-30, 45, 200].map(followedTravel)).toEqual([-22.5, 45, 200]);
});

it.each([
  ['moves', -700, 50, 20, -700],
  // as a browser says it that heard of too few moves
  ['was quick', 0, 90, 20, 900],
  ['was slow', 0, 20, 20, 200],
  ['moved fast and then stood still', 900, 90, 200, 0],
])('knows the speed of a finger that %s', (_, known, dx, stoodMs, velocity) => {
  expect(releaseVelocity(known, { dx, downAt: 0, movedAt: 100 - stoodMs }, 100)).toBe(velocity);
});

it.each([
  ['a drag of a quarter', 1, { dx: -100, velocityX: -600 }, 1],
  ['a longer one', 1, { dx: -101, velocityX: 0 }, 2],
  ['a flick', 1, { dx: 16, velocityX: 601 }, 0],
  ['a flick back to the left, right of where it began', 1, { dx: 150, velocityX: -601 }, 2],
  ['a drag beyond the last pane', 2, { dx: -300, velocityX: 0 }, 2],
  ['a drag beyond the first pane', 0, { dx: 300, velocityX: 0 }, 0],
])('%s from pane %d', (_, index, release, next) => {
  expect(paneAfterRelease(release, index, 2, 100)).toBe(next);
});

it.each([
  [false, { dx: 100, velocityX: 600 }, false],
  [false, { dx: 101, velocityX: 0 }, true],
  [false, { dx: 16, velocityX: 601 }, true],
  [true, { dx: -100, velocityX: -600 }, true],
  [true, { dx: -101, velocityX: 0 }, false],
  [true, { dx: 50, velocityX: -601 }, false],
])('a drawer that was open: %s, released after %j, is open: %s', (wasOpen, release, isOpen) => {
  expect(isDrawerOpenAfterRelease(release, wasOpen, 400)).toBe(isOpen);
});
