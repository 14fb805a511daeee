/*
 * Checks the order in which covers close and waiting things open. The covers and the waiting
 * callbacks live in the module and outlast a test, so each case has to leave both empty for the
 * next one.
 */
import { taps } from '../taps';
import { areScreensCovered, coverScreens, uncoverScreens } from './screenCovers';

/**
 * Awaiting it lets the microtasks that are already queued run first.
 */
const settle = () => Promise.resolve();

it('closes what lies over the screens, and opens the next thing when it has gone', async () => {
  const open = jest.fn();
  const close = jest.fn();
  const uncover = coverScreens('window', close);
  uncoverScreens(open);
  expect(close).toHaveBeenCalledTimes(1);
  expect(open).not.toHaveBeenCalled();
  uncover();
  await settle();
  expect(open).toHaveBeenCalledTimes(1);
});

it('opens at once where nothing lies over the screens, or only what goes at once', () => {
  const open = jest.fn();
  uncoverScreens(open);
  // The callback names the constant that it helps to define, which works because it is called only
  // later, by `uncoverScreens`.
  const closeDrawer = coverScreens('drawer', () => closeDrawer());
  expect(areScreensCovered()).toBe(false);
  uncoverScreens(open);
  expect(open).toHaveBeenCalledTimes(2);
});

it('waits for what only the user may close, and for a question that follows another', async () => {
  const open = jest.fn();
  const closeGuide = coverScreens('guide');
  uncoverScreens(open);
  closeGuide();
  const closeQuestion = coverScreens('window', () => closeQuestion());
  expect(open).not.toHaveBeenCalled();
  await settle();
  // The first turn finds the question still there and closes it, which queues the opening anew.
  // That runs in the second turn.
  await settle();
  expect(open).toHaveBeenCalledTimes(1);
});

it('leaves nothing for a quick tap that was meant for what has gone', () => {
  const uncover = coverScreens('sheet');
  const end = taps.watch('send', () => ({ left: 0, top: 480, right: 200, bottom: 528 }));
  taps.begin({ x: 100, y: 300, atMs: 0 });
  taps.end({ x: 100, y: 300, atMs: 20 });
  uncover();
  // This tap falls within `send`, as 500 lies between 480 and 528, but the sheet went away after
  // the tap before it.
  taps.begin({ x: 100, y: 500, atMs: 300 });
  taps.reach('send', 'acts');
  expect(taps.mean('send')).toBe(false);
  end();
});
