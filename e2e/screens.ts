import type { Page } from 'playwright-core';
import { type DEMO_SIGN_IN, INTERNAL_SIGN_IN, SERIALS } from '../localcloud/demoData';
import { SCENES, type SceneName } from '../localcloud/printers/scenes';
import { listScreens, type ScreenName } from '../src/app/navigation/route';
import { ROUTES } from '../src/app/navigation/routes';
import type { AppUnderTest, PageOptions } from './harness';
import { choosePrinter, signIn } from './steps';

export type Screen = {
  name: string;
  /** Address of the first page. */
  path?: string;
  /** What is special about its device. */
  device?: PageOptions;
  /** Brings a page that is signed out to the screen. */
  open: (page: Page) => Promise<void>;
  /** States of the screen that need a picture each. They are set one after the other while the screen is open. */
  states?: Record<string, (app: AppUnderTest) => void | Promise<void>>;
};

const scene =
  (name: SceneName) =>
  ({ cloud }: AppUnderTest) =>
    cloud.control.printerScene({ serial: SERIALS.cielo, scene: name });

type RoutePicture = Pick<Screen, 'name' | 'states'> & {
  /** What the address says after its `?`. */
  query?: string;
  /** Test id of what shows that the screen is there. */
  seen: string;
  /** Who signs in, when it is not the demo user. */
  user?: typeof DEMO_SIGN_IN;
  /** The way of the user, to a screen that no address opens. */
  openByHand?: (page: Page) => Promise<void>;
};

const guideStep = (number: number): RoutePicture => ({
  name: `app-guide-${number}`,
  seen: 'guide-tray',
  async openByHand(page) {
    await page.getByTestId('account-button').click();
    await page.getByTestId('profile-app-onboarding-row').click();
    for (let step = 1; step < number; step++) await page.getByTestId('guide-next-button').click();
  },
});

/** A job of that printer, and which of its runs: they are numbered as they began. */
const ofCielo = (jobGuid: string, run?: number) =>
  `source=nats&serial=${SERIALS.cielo}&jobGuid=${jobGuid}${run ? `&printRunGuid=print-${SERIALS.cielo}-${run}` : ''}`;

/** The left pane of a printer, with one of its lists. */
const printsList = (tab: string, card: string): RoutePicture => ({
  name: `prints-${tab}`,
  seen: 'jobs-pane',
  async openByHand(page) {
    await choosePrinter(page, SERIALS.cieloMax);
    await page.getByTestId('main-tab-0').click();
    await page.getByTestId(`prints-segment-${tab}`).click();
    await page.getByTestId(`${card}-header`).nth(1).click();
  },
});

/** The pictures of each route; a new route does not compile without its own. */
const ROUTE_PICTURES: Record<ScreenName<typeof ROUTES>, [RoutePicture, ...RoutePicture[]]> = {
  Home: [
    {
      name: 'printer',
      query: `serial=${SERIALS.cielo}`,
      seen: 'printer-page',
      states: Object.fromEntries((Object.keys(SCENES) as SceneName[]).map((name) => [name, scene(name)])),
    },
    { name: 'printer-offline', query: `serial=${SERIALS.offline}`, seen: 'printer-offline-card' },
    { name: 'printer-rest', query: `serial=${SERIALS.brio}`, seen: 'printer-page' },
    {
      name: 'printers-drawer',
      seen: 'drawer-close',
      openByHand: (page) => page.getByTestId('printer-name').click(),
    },
    printsList('queue', 'queue-job-item'),
    printsList('history', 'print-history-card'),
    printsList('favorites', 'favorite-job-item'),
    { name: 'printer-nook', query: `serial=${SERIALS.nook}`, seen: 'printer-page' },
  ],
  Profile: [
    { name: 'profile', seen: 'logout-button' },
    {
      name: 'rating',
      seen: 'nps-submit-button',
      async openByHand(page) {
        await page.getByTestId('account-button').click();
        await page.getByTestId('profile-rate-the-app-row').click();
        await page.getByTestId('nps-slider').click();
      },
    },
  ],
  Appearance: [
    { name: 'appearance', seen: 'appearance-screen' },
    {
      name: 'appearance-edition',
      seen: 'appearance-match-printer',
      async openByHand(page) {
        await choosePrinter(page, SERIALS.nook);
        await page.getByTestId('account-button').click();
        await page.getByTestId('profile-appearance-row').click();
      },
    },
  ],
  InternalBrowser: [
    {
      name: 'browser',
      seen: 'web-page',
      async openByHand(page) {
        await page.getByTestId('account-button').click();
        await page.getByTestId('profile-shortcut-live-support').click();
      },
    },
    {
      name: 'browser-away',
      seen: 'browser-failed',
      async openByHand(page) {
        await page.getByTestId('account-button').waitFor();
        await page.goto(new URL('/browser?url=https%3A%2F%2Fnowhere.example', page.url()).href);
      },
    },
  ],
  DebugLog: [
    {
      name: 'debug-log',
      seen: 'debug-log-screen',
      user: INTERNAL_SIGN_IN,
      async openByHand(page) {
        await page.getByTestId('account-button').click();
        await page.getByTestId('profile-debug-logs-row').click();
      },
    },
  ],
  QRPairingScan: [{ name: 'pairing-camera-question', seen: 'camera-permission' }],
  ManualCodeEntry: [
    { name: 'pairing-code', seen: 'code-entry-tray' },
    { name: 'pairing-refused', query: 'code=OLD1', seen: 'code-entry-error' },
  ],
  Timelapses: [{ name: 'timelapses', seen: 'timelapses-screen' }],
  AppOnboarding: [guideStep(1), ...[2, 3, 4, 5, 6, 7, 8].map(guideStep)],
  ManagePrinters: [{ name: 'manage-printers', seen: 'manage-group-1' }],
  Notifications: [
    { name: 'notifications', seen: 'notifications-list' },
    {
      name: 'notifications-pane',
      seen: 'notifications-list',
      openByHand: (page) =>
        page
          .getByTestId(/^main-tab-\d$/)
          .last()
          .click(),
    },
  ],
  NotificationSettings: [{ name: 'notification-settings', seen: 'notif-event-PRINT_START' }],
  PrintDetail: [
    { name: 'print-queued', query: ofCielo('rook'), seen: 'print-detail-start-job' },
    { name: 'print-running', query: ofCielo('gear', 5), seen: 'print-detail-screen' },
    { name: 'print-finished', query: ofCielo('rings', 2), seen: 'print-add-to-queue' },
    { name: 'print-rest', query: `source=skyhub&printRunGuid=print-${SERIALS.brio}-3`, seen: 'print-detail-screen' },
    { name: 'print-missing', query: ofCielo('no-such-job'), seen: 'print-detail-missing' },
  ],
};

/** The screen is there. Another pane of the app can hold the same list. */
export const seeScreen = (page: Page, seen: string) =>
  page.getByTestId(seen).filter({ visible: true }).first().waitFor();

export const ROUTE_SCREENS = listScreens(ROUTES).flatMap(({ name, route }) =>
  ROUTE_PICTURES[name as keyof typeof ROUTE_PICTURES].map(({ query, ...picture }) => ({
    ...picture,
    address: route.readLink && !picture.openByHand ? `/${route.path}${query ? `?${query}` : ''}` : null,
  })),
);

const welcomePage = (number: number): Screen => ({
  name: `welcome-${number}`,
  // with videos the pages would turn before the picture is taken
  device: { isFirstStart: true, reducedMotion: 'reduce' },
  async open(page) {
    if (number > 1) await page.getByTestId('get-started-button').click();
    if (number > 2) await page.getByTestId('next-button').click();
    await page.getByTestId('onboarding-tray').waitFor();
  },
});

/** One entry for each screen that somebody should look at after a change. */
export const SCREENS: Screen[] = [
  ...[1, 2, 3].map(welcomePage),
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
  ...ROUTE_SCREENS.map(({ address, seen, user, openByHand, ...picture }) => ({
    ...picture,
    path: address ?? '/',
    async open(page: Page) {
      await signIn(page, user);
      await openByHand?.(page);
      await seeScreen(page, seen);
    },
  })),
];
