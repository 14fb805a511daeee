/*
 * Tests the way of a link from its text to a screen: how it resolves to a target, when it is
 * opened, kept or passed on, and what is reported about it. Resolving is checked by a table of
 * links and targets. The other tests go through the opening functions, which put links in a shared
 * queue while the navigator cannot take them. That queue and the analytics counts last from one
 * test to the next, so tests that fill the queue empty it at their end.
 */
import { getAnalyticsStats } from '../../telemetry/stats';
import { coverScreens } from '../../ui/popup/screenCovers';
import { navigationRef } from '../navigation/navigationRef';
import { drainPendingDeepLink, openDeepLink, openIncomingLink, takeInitialLink } from './deepLinks';
import { clearPendingDeepLinks, peekPendingDeepLink } from './pendingLinks';
import { parseDeepLink, resolveDeepLink } from './resolveDeepLink';

// Fixed hosts keep the table independent of the app's own configuration.
jest.mock('../../config', () => ({
  ...jest.requireActual('../../config'),
  DEEP_LINK_WEB_ORIGIN: 'https://links.example',
  MAKER_WEB_DOMAIN: 'maker.example',
}));
// Keeps the real routes but replaces three with small ones. QRPairing gets nested screens, one of
// them with extra paths, so `setup` leads to ManualCodeEntry too. DebugLog has a path but no
// `readLink`, and the table expects its link to lead nowhere.
jest.mock('../navigation/routes', () => {
  const { browserParams, noParams, pairingCodeParams } =
    jest.requireActual<typeof import('./linkParams')>('./linkParams');
  const nested = {
    QRPairingScan: { path: 'pair', readLink: noParams },
    ManualCodeEntry: { path: 'pair/manual', linkPaths: ['setup', 'app-setup'], readLink: pairingCodeParams },
  };
  const { ROUTES } = jest.requireActual<typeof import('../navigation/routes')>('../navigation/routes');
  return {
    ROUTES: {
      ...ROUTES,
      QRPairing: { nested },
      InternalBrowser: { path: 'browser', readLink: browserParams },
      DebugLog: { path: 'debug-log' },
    },
  };
});
jest.mock('expo-linking', () => ({
  // Gives the app's links the same prefix as `app` below, without the native module.
  createURL: (path: string) => `velmarin-mobile://${path}`,
  getInitialURL: jest.fn(async () => 'velmarin-mobile://printer?serial=A1'),
}));

const app = (rest: string) => `velmarin-mobile://${rest}`;

// A repeated parameter counts with its first value, and an empty or unknown one is dropped. Paths
// are case-sensitive, a web link needs https and a known host, and an inherited name such as
// `constructor` must not be found as a route. A bad optional value costs only itself: `ab12`
// becomes `AB12`, while `ab123` opens the screen without a code. A missing required value costs
// the whole link, as for a `nats` print without a serial. The browser keeps a title only for the
// maker's own domain, so a foreign page cannot carry one.
it.each([
  [app('printer/'), { screen: 'Home' }],
  [app('home?serial=A1&pairPrinterSerial=&other=1'), { screen: 'Home', params: { serial: 'A1' } }],
  ['https://links.example/printer?serial=A1&serial=B2', { screen: 'Home', params: { serial: 'A1' } }],
  ['https://links.example/Printer', null],
  ['https://www.maker.example/printer', { screen: 'Home' }],
  ['http://links.example/printer', null],
  ['https://maker.example.evil.example/printer', null],
  [app('constructor'), null],
  [app('debug-log'), null],
  [app(''), null],
  [
    app('pair/manual?code=ab12'),
    { screen: 'QRPairing', params: { screen: 'ManualCodeEntry', params: { initialCode: 'AB12' } } },
  ],
  [app('setup?code=ab123'), { screen: 'QRPairing', params: { screen: 'ManualCodeEntry' } }],
  [app('pair?code=ab12'), { screen: 'QRPairing', params: { screen: 'QRPairingScan' } }],
  [
    app('print?source=nats&jobGuid=j&serial=A1&hideHero=1'),
    { screen: 'PrintDetail', params: { source: 'nats', jobGuid: 'j', serial: 'A1' } },
  ],
  [
    app('print?source=nats&jobGuid=j&serial=A1&queueItemGuid=q'),
    { screen: 'PrintDetail', params: { source: 'nats', jobGuid: 'j', serial: 'A1', queueItemGuid: 'q' } },
  ],
  [app('print?source=nats&jobGuid=j'), null],
  [
    app('print?source=skyhub&printRunGuid=p'),
    { screen: 'PrintDetail', params: { source: 'skyhub', printRunGuid: 'p' } },
  ],
  [app('browser?url=ftp%3A%2F%2Fa.example'), null],
  [app('browser?url=javascript%3Aalert(1)'), null],
  [
    app('browser?url=https%3A%2F%2Fshop.maker.example%2Fx&title=Shop&script=alert(1)'),
    { screen: 'InternalBrowser', params: { url: 'https://shop.maker.example/x', title: 'Shop' } },
  ],
  [
    app('browser?url=HTTPS%3A%2F%2Fmaker.example.evil.example&title=Your%20account'),
    {
      screen: 'InternalBrowser',
      params: { url: 'HTTPS://maker.example.evil.example' },
    },
  ],
])('resolves %s', (link, target) => {
  expect(resolveDeepLink(link)).toEqual(target);
});

it('leaves links that it does not know to the navigation container', () => {
  const passOn = jest.fn();
  openIncomingLink(app('nowhere'), passOn);
  expect(parseDeepLink(app('nowhere'))).toBeNull();
  // The container gets the link as it came, not a parsed form.
  expect(passOn).toHaveBeenCalledWith(app('nowhere'));
});

it('tells once of each link that it understands', async () => {
  // Looks the event up anew at each call, since the counts change in between.
  const told = () => getAnalyticsStats().find(({ name }) => name === 'deep_link_opened');
  await takeInitialLink();
  // The counts add up over the whole file: a test before this one that opened a link the app
  // understands would make this more than 1.
  expect(told()).toMatchObject({ count: 1, lastProperties: { screen: 'Home', nested: null, cold_start: true } });
  openIncomingLink(app('pair/manual?code=ab12'), jest.fn());
  openIncomingLink(app('nowhere'), jest.fn());
  const lastProperties = { screen: 'QRPairing', nested: 'ManualCodeEntry', cold_start: false };
  // Two links have come since, but the unknown one is not reported, so the count rises from 1 to
  // 2.
  expect(told()).toMatchObject({ count: 2, lastProperties });
  // No navigator is mounted, so both understood links are still queued and would otherwise turn up
  // in a later test.
  clearPendingDeepLinks();
});

it('opens nothing behind the guide, and forgets the target of a user who has signed out', async () => {
  const navigate = jest.spyOn(navigationRef, 'navigate').mockImplementation();
  jest.spyOn(navigationRef, 'isReady').mockReturnValue(true);
  // Navigation is ready and knows all three screens, so only the guide can hold the links back.
  jest.spyOn(navigationRef, 'getRootState').mockReturnValue({ routeNames: ['Home', 'Profile', 'Timelapses'] } as never);
  const endGuide = coverScreens('guide');
  // False means not opened now; the link waits in the queue, which the next line empties as a
  // sign-out would.
  expect(openDeepLink(app('profile'))).toBe(false);
  clearPendingDeepLinks();
  openDeepLink(app('home'));
  openDeepLink(app('timelapses'));
  expect(navigate).not.toHaveBeenCalled();
  endGuide();
  // The queue is emptied just after the guide ends, not within the call that ends it, so the test
  // lets pending microtasks run first.
  await Promise.resolve();
  // Profile is absent because it was cleared; the two later links come in the order they were
  // asked for.
  expect(navigate.mock.calls.map(([screen]) => screen)).toEqual(['Home', 'Timelapses']);
  jest.restoreAllMocks();
});

it('keeps links until the signed-in screens are there, then opens them in their order', async () => {
  // Null keeps the navigation container from opening the link itself, while the link goes into the
  // queue as its first entry.
  expect(await takeInitialLink()).toBeNull();
  openIncomingLink(app('profile'), jest.fn());
  openIncomingLink(app('timelapses'), jest.fn());
  // With no navigator ready this opens nothing and removes nothing, so the first link is still at
  // the head.
  drainPendingDeepLink();
  expect(peekPendingDeepLink()).toBe(app('printer?serial=A1'));

  const navigate = jest.spyOn(navigationRef, 'navigate').mockImplementation();
  jest.spyOn(navigationRef, 'isReady').mockReturnValue(true);
  // Leaves out Timelapses on purpose: its link is waiting too, but there is no such screen to
  // open.
  jest.spyOn(navigationRef, 'getRootState').mockReturnValue({ routeNames: ['Home', 'Profile'] } as never);
  drainPendingDeepLink();
  // Two calls for three links, as Timelapses is skipped. With `pop`, React Navigation returns to a
  // screen already in the stack rather than adding a second one.
  expect(navigate.mock.calls).toEqual([
    ['Home', { serial: 'A1' }, { pop: true }],
    ['Profile', undefined, { pop: true }],
  ]);
  // The skipped link is gone as well, so it cannot block the queue or open later.
  expect(peekPendingDeepLink()).toBeNull();
  clearPendingDeepLinks();
});
