/*
 * Pins down when a page keeps the title it was opened with and when it falls back to its host.
 */
import { pageTitle } from './pageTitle';

// Replaces the domain alone and keeps the rest of the real config, so the rows hold whatever
// domain the app is built with.
jest.mock('../../config', () => ({ ...jest.requireActual('../../config'), MAKER_WEB_DOMAIN: 'maker.example' }));

it.each([
  ['https://forms.example/a', 'Report', 'https://forms.example/b', 'Report'],
  ['https://forms.example/a', 'Report', 'https://evil.example/', 'evil.example'],
  ['https://shop.maker.example/', 'Shop', 'https://login.maker.example/', 'Shop'],
  ['https://shop.maker.example/', 'Shop', 'http://login.maker.example/', 'login.maker.example'],
  ['https://shop.maker.example/', 'Shop', 'https://notmaker.example/', 'notmaker.example'],
  ['https://forms.example/a', undefined, 'https://forms.example/a', 'forms.example'],
])('opened at %s as %s, the page at %s is called %s', (url, title, inSight, shown) => {
  expect(pageTitle({ url, title }, inSight)).toBe(shown);
});
