/*
 * Runs the real sign-out list against a test service and the app's own stores. The first test
 * holds back the answer to the camera's stop request and watches what waits for it. The second
 * fills the stores, signs out and compares them with a snapshot taken before. The third makes the
 * storage refuse to delete and looks at what the next user gets to see. Each test begins with a
 * fresh login of the same user.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, renderHook } from '@testing-library/react-native';

import { getMediaDownloadProgress, reportMediaDownloadProgress } from '../lib/downloadProgress';
import { getCachedUri, putAsset } from '../media/assetCache';
import { useLiveStream } from '../media/live/useLiveStream';
import { newTemporaryFile } from '../media/temporaryFiles';
import { setHiddenPrinters, useHiddenPrinters } from '../printer/choice/hiddenPrinters';
import { beginPrintTransition, usePrintTransition } from '../printer/commands/printTransitions';
import { removalScope, rowRemoval, useWithoutPendingRemovals } from '../prints/pendingRemovals';
import { getCachedBroadcasts, updateCachedBroadcasts } from '../realtime/broadcasts/broadcastCache';
import { getNatsAuthenticator } from '../realtime/broker/brokerCredentials';
import { login, logout, setSignOutSteps } from '../session/session';
import { PASSWORD, startTestService, type TestService } from '../session/testService';
import { peekPendingDeepLink, setPendingDeepLink } from './links/pendingLinks';
import { hydratePersistedStores } from './persistedStores';
import { SIGN_OUT_STEPS } from './signOutSteps';

// Jest lifts this call above the imports, so the factory has to fetch the test configuration
// itself with `require`.
jest.mock('../config', () => require('../session/testService').testConfig());

/**
 * The prefix `mock` is needed: Jest refuses a lifted factory that reaches for an outer variable of
 * another name.
 */
const mockCookies = new Set<string>();
jest.mock('../session/cookies', () => ({ clearAllCookieStores: async () => mockCookies.clear() }));

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());
// Ticks, microtasks and immediates stay real, so that promises and the service's answers still get
// through while the timers stand still.
beforeEach(async () => {
  // no time passes
  jest.useFakeTimers({ doNotFake: ['nextTick', 'queueMicrotask', 'setImmediate'] });
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  jest.spyOn(console, 'log').mockImplementation(() => {});
  // Set anew before each test, because the camera test signs out with a longer list of its own.
  setSignOutSteps(SIGN_OUT_STEPS);
  await login('ada', PASSWORD);
});

afterEach(() => jest.useRealTimers());

it('waits until the camera is off that the user has watched', async () => {
  const context = { serial: 'CIEL-1', printerType: 'cielo', firmwareVersion: '1.2' };
  const found = { status: 200, body: { stream_id: 'hers' } };
  // Gives `/live_stream/v1/stream/hers/viewer/turn-server` and the same path ending in `stop`;
  // `hers` is the stream id from the answer above.
  const [servers, stop] = ['turn-server', 'stop'].map((what) => `/live_stream/v1/stream/hers/viewer/${what}`);
  service.fail('/live_stream/v1/request/CIEL-1', found);
  // This promise never settles, so the viewer is still waiting for its servers when the user signs
  // out.
  service.fail(servers!, new Promise(() => {}));
  // Asked for before the hook renders, so that the request cannot pass unnoticed.
  const isAsked = service.arrival(servers!);
  await renderHook(() => useLiveStream(context, { isChosen: true, isSeen: true, whyUnmounted: () => 'left_screen' }));
  await act(() => isAsked);

  let answer = () => {};
  // The answer to the stop request stays open until the test calls `answer`, which leaves time for
  // a sign-out that does not wait to give itself away.
  service.fail(stop!, new Promise<void>((resolve) => (answer = resolve)));
  const isStopping = service.arrival(stop!);
  const order: string[] = [];
  const next = { name: 'next', run: () => order.push('signed out') };
  // The extra step stands last before the tokens go. It can note its words first only if the
  // camera step has not waited for its answer.
  setSignOutSteps({ ...SIGN_OUT_STEPS, beforeTokensGo: [...SIGN_OUT_STEPS.beforeTokensGo, next] });
  await act(async () => {
    const isOver = logout();
    await isStopping;
    order.push('camera off');
    answer();
    await isOver;
  });
  expect(order).toEqual(['camera off', 'signed out']);
});

it('leaves nothing of the user to the next one, in memory or in files', async () => {
  const picture = { key: 'print', identity: 'his/print', extension: 'png' };
  const rows = [{ key: 'row' }];
  const photo = newTemporaryFile('snapshot-2027-01-01-10-00-00.jpg');
  const CREDENTIALS = '/skyhub/v1/my/broker-sentinel-creds/';
  const connect = () => {
    service.fail(CREDENTIALS, { status: 200, body: '-----BEGIN NATS USER JWT-----' });
    return getNatsAuthenticator('ada');
  };
  // One hook reads all three stores, so their changes render again and show in `result.current`.
  // One row less the rows still visible gives 1 while the removal is pending, otherwise 0.
  const { result } = await renderHook(() => ({
    hiddenPrinters: useHiddenPrinters().size,
    commandUnderWay: usePrintTransition('one')?.kind,
    removedRows: rows.length - useWithoutPendingRemovals(removalScope('queue', 'one'), rows).length,
  }));
  const left = async () => ({
    ...result.current,
    picture: (await getCachedUri(picture)) !== null,
    photo: photo.exists,
    download: getMediaDownloadProgress('film') !== null,
    lastWords: getCachedBroadcasts('one') !== undefined,
    link: peekPendingDeepLink() !== null,
    cookies: mockCookies.size,
  });
  // The empty state is measured, not written out, and must be taken before anything is filled in.
  const nothing = await left();

  await act(async () => {
    await putAsset(picture, new Uint8Array(1));
    await setHiddenPrinters(['two'], true);
    photo.write(new Uint8Array(1));
    reportMediaDownloadProgress('film', 1, 2);
    updateCachedBroadcasts('one', { jobs: [] });
    setPendingDeepLink('tavo://printer');
    mockCookies.add('his session');
    beginPrintTransition('one', 'pausing');
    rowRemoval(removalScope('queue', 'one')).begin('row');
    await connect();
  });
  const all = await left();
  // Guards the test itself: an entry that still equals its empty value was not filled, and the
  // comparison after the sign-out would prove nothing about it. A new entry in `left` therefore
  // needs a line in the block above.
  expect(Object.entries(all).filter(([name, value]) => value === nothing[name as keyof typeof all])).toEqual([]);

  await act(() => logout());
  expect(await left()).toEqual(nothing);
  await login('ada', PASSWORD);
  await connect();
  // One request came before the sign-out and one after it. Credentials kept from the first login
  // would leave the count at 1.
  expect(service.count(CREDENTIALS)).toBe(2);
});

it('lets the next user find nothing that a full storage did not let go of', async () => {
  jest.useRealTimers();
  const { result } = await renderHook(() => useHiddenPrinters().size);
  await act(() => setHiddenPrinters(['two'], true));
  const removal = jest.mocked(AsyncStorage.multiRemove);
  // Kept so that the last line can put it back; the mocked storage is shared by the whole file.
  const remove = removal.getMockImplementation()!;
  removal.mockRejectedValue(new Error('database or disk is full'));
  await act(async () => {
    await logout();
    await login('bob', PASSWORD);
    await hydratePersistedStores();
  });
  // The hook has stayed mounted through both logins, so this also shows that the value in memory
  // was reset.
  expect(result.current).toBe(0);
  await act(() => setHiddenPrinters(['three'], true));
  await act(() => setHiddenPrinters(['four'], true));
  // The refused removal concerned `two`. The new user's list is written from his own choices and
  // does not take it up again.
  await expect(AsyncStorage.getItem('hiddenPrinterSerials')).resolves.toBe('["three","four"]');
  removal.mockImplementation(remove);
});
