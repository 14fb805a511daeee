/**
 * Checks on fake timers that queued work is held until the first screen is reported or five
 * seconds have passed, and then runs once. Each test loads the module afresh, because its queue
 * lives in module variables and, once released, stays released.
 */
type FirstPicture = typeof import('./firstPicture');

beforeEach(() => {
  jest.useFakeTimers();
});
afterEach(() => jest.useRealTimers());

function startApp(): FirstPicture {
  jest.resetModules();
  return require('./firstPicture') as FirstPicture;
}

it('holds work back until the first screen is drawn, in its order', () => {
  const { afterFirstPicture, firstPictureIsDrawn } = startApp();
  const done: string[] = [];
  afterFirstPicture(() => done.push('early'));
  afterFirstPicture(() => done.push('second'));
  jest.advanceTimersByTime(4000);
  expect(done).toEqual([]);
  firstPictureIsDrawn();
  // The queue is gone by now, so this one is scheduled directly, behind the two just released.
  afterFirstPicture(() => done.push('late'));
  jest.advanceTimersByTime(100);
  expect(done).toEqual(['early', 'second', 'late']);
});

it('does not wait for a start that drags on, and does nothing twice when it ends', () => {
  const { afterFirstPicture, firstPictureIsDrawn } = startApp();
  const work = jest.fn();
  afterFirstPicture(work);
  // 5100 ms is past the limit of 5000, so the work has run before the screen is reported, and that
  // report finds nothing left to release.
  jest.advanceTimersByTime(5100);
  firstPictureIsDrawn();
  jest.advanceTimersByTime(5100);
  expect(work).toHaveBeenCalledTimes(1);
});
