import { areScreensCovered, coverScreens, uncoverScreens } from './screenCovers';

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
  await settle();
  expect(open).toHaveBeenCalledTimes(1);
});
