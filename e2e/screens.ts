import type { Page } from 'playwright-core';
import { SERIALS } from '../localcloud/demoData';
import { SCENES, type SceneName } from '../localcloud/printers/scenes';
import { signIn, type AppUnderTest } from './harness';

export type Screen = {
  name: string;
  /** Address of the first page. */
  path?: string;
  /** Brings a page that is signed out to the screen. */
  open: (page: Page) => Promise<void>;
  /** States of the screen that need a picture each. They are set one after the other while the screen is open. */
  states?: Record<string, (app: AppUnderTest) => void | Promise<void>>;
};

const scene =
  (name: SceneName) =>
  ({ cloud }: AppUnderTest) =>
    cloud.control.printerScene({ serial: SERIALS.cielo, scene: name });

async function openPrinter(page: Page) {
  await signIn(page);
  await page.getByTestId('printer-page').waitFor();
}

/** One entry for each screen that somebody should look at after a change. */
export const SCREENS: Screen[] = [
  { name: 'login', open: (page) => page.getByTestId('sign-in-button').waitFor() },
  {
    name: 'login-refused',
    async open(page) {
      await signIn(page, { username: 'demo', password: 'wrong' });
      await page.getByTestId('login-error').waitFor();
    },
  },
  {
    name: 'register',
    async open(page) {
      await page.getByTestId('dont-have-account-link').click();
      await page.getByTestId('register-email-input').waitFor();
    },
  },
  {
    name: 'printer',
    path: `/printer?serial=${SERIALS.cielo}`,
    open: openPrinter,
    states: Object.fromEntries((Object.keys(SCENES) as SceneName[]).map((name) => [name, scene(name)])),
  },
  {
    name: 'printer-offline',
    path: `/printer?serial=${SERIALS.offline}`,
    async open(page) {
      await openPrinter(page);
      await page.getByTestId('printer-offline-card').waitFor();
    },
  },
  { name: 'printer-rest', path: `/printer?serial=${SERIALS.brio}`, open: openPrinter },
  { name: 'printer-nook', path: `/printer?serial=${SERIALS.nook}`, open: openPrinter },
  {
    name: 'account',
    async open(page) {
      await openPrinter(page);
      await page.getByTestId('account-button').click();
      await page.getByTestId('log-out').waitFor();
    },
  },
];
