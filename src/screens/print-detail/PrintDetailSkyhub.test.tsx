import { createNavigationContainerRef, NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { notifyManager } from '@tanstack/react-query';
import { act, fireEvent, screen } from '@testing-library/react-native';

import { HttpError } from '../../lib/http';
import { makePrintRun, makeRestPrinter } from '../../printer/model/makers';
import { PRINTERS_KEY, type SkyhubPrinter } from '../../skyhub/printers';
import { createTestQueryClient, renderInApp } from '../../ui/testing';
import { PrintDetailSkyhub } from './PrintDetailSkyhub';

const mockService = jest.fn<Promise<unknown>, []>();
jest.mock('../../session/readRest', () => ({
  readRest: ({ url }: { url: string }) => (url.includes('/prints/') ? mockService() : new Promise(() => {})),
}));

const settle = (ms = 10) => act(async () => jest.advanceTimersByTimeAsync(ms));
const refusal = (status?: number) => new HttpError({ url: '/prints/run-1/' }, { status });

async function open(printRunGuid = 'run-1', printers?: SkyhubPrinter[]) {
  const queryClient = createTestQueryClient();
  if (printers) queryClient.setQueryData(PRINTERS_KEY, printers);
  const navigation = createNavigationContainerRef<Record<'PrintDetail' | 'Another', undefined>>();
  const Stack = createNativeStackNavigator();
  await renderInApp(
    <NavigationContainer ref={navigation}>
      <Stack.Navigator screenOptions={{ headerShown: false }}>
        <Stack.Screen name="PrintDetail">
          {() => <PrintDetailSkyhub printRunGuid={printRunGuid} showHero />}
        </Stack.Screen>
        <Stack.Screen name="Another">{() => null}</Stack.Screen>
      </Stack.Navigator>
    </NavigationContainer>,
    { queryClient },
  );
  await settle();
  return navigation;
}

beforeAll(() => notifyManager.setScheduler(queueMicrotask));
beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  mockService.mockReset().mockResolvedValue(makePrintRun());
});
afterEach(() => jest.useRealTimers());

test('a print is asked for every 30 s while it goes on before the eyes of the user', async () => {
  const navigation = await open();
  expect(screen.getByText('50 / 200')).toBeOnTheScreen();
  mockService.mockResolvedValue(makePrintRun({ currently_printing_layer: 59 }));
  await settle(30_000);
  expect(screen.getByText('60 / 200')).toBeOnTheScreen();

  await act(async () => navigation.navigate('Another'));
  await settle(120_000);
  expect(mockService).toHaveBeenCalledTimes(2);
  mockService.mockResolvedValue(makePrintRun({ status: 'ABORTING' }));
  await act(async () => navigation.goBack());
  await settle();
  expect(screen.getByText('Print Aborted')).toBeOnTheScreen();

  mockService.mockResolvedValue(makePrintRun({ status: 'ABORTED' }));
  await settle(30_000);
  expect(mockService).toHaveBeenCalledTimes(4);
  await settle(120_000);
  expect(mockService).toHaveBeenCalledTimes(4);
});

test('what is known stays when the service fails, with its age and the chosen tab, until the service says that it is gone', async () => {
  await open();
  await fireEvent.press(screen.getByTestId('print-detail-hero-tabs-snapshot'));
  mockService.mockRejectedValue(refusal(500));
  await settle(59_000);
  expect(screen.queryByTestId('print-detail-age')).toBeNull();
  await settle(61_000);
  expect(screen.getByText(/a final snapshot will appear here/)).toBeOnTheScreen();
  expect(screen.getByTestId('print-detail-age')).toHaveTextContent('Last updated 2m ago');
  mockService.mockRejectedValue(refusal(404));
  await settle(60_000);
  expect(screen.getByText('This print is no longer available.')).toBeOnTheScreen();
});

test.each([
  ['is on', 1, null],
  ['has been off for two hours', 120, 'Last updated 2h ago'],
])('tells how old a running print is whose printer %s', async (_case, minutes, age) => {
  const last_pinged_at = new Date(Date.now() - minutes * 60_000).toISOString();
  mockService.mockResolvedValue(makePrintRun({ printer: 'BraveHeron' }));
  await open('run-1', [makeRestPrinter({ last_pinged_at })]);
  expect(screen.queryByTestId('print-detail-age')?.props.children ?? null).toEqual(age);
});

test.each([
  ['is gone', 404, 'print-detail-missing'],
  ['belongs to another account', 403, 'print-detail-missing'],
  ['cannot be had now', 500, 'print-detail-retry'],
])('a print that %s is said to be just that', async (_case, status, testID) => {
  mockService.mockRejectedValue(refusal(status));
  await open();
  await settle(2_000);
  expect(screen.getByTestId(testID)).toBeOnTheScreen();
});

test('a picture loads from the press on "Retry", and by its new address as soon as the service has given it', async () => {
  const signed = (signature: number) =>
    makePrintRun({
      print_thumbnail: { thumbnail: `https://media.test/rook.png?Signature=${signature}` },
      post_print_photo_url: 'https://media.test/photo.png',
    });
  const fetchMock = jest.spyOn(globalThis, 'fetch');
  fetchMock.mockImplementation(async (url) =>
    String(url).endsWith('=1') ? new Response('', { status: 403 }) : new Response('\x89PNG\0'),
  );
  mockService.mockResolvedValue(signed(1));
  await open();
  await settle(1000);
  let answer = (_run: unknown) => {};
  mockService.mockReturnValue(new Promise((resolve) => (answer = resolve)));
  await fireEvent.press(screen.getByTestId('hero-media-retry'));
  await settle();
  expect(screen.getByTestId('hero-media-loading')).toBeOnTheScreen();
  await fireEvent.press(screen.getByTestId('print-detail-hero-tabs-snapshot'));
  expect(screen.queryByTestId('hero-media-loading')).toBeNull(); // the photo has been there before
  await fireEvent.press(screen.getByTestId('print-detail-hero-tabs-build'));
  await settle(5000);
  answer(signed(2));
  await settle(1000);
  expect(screen.queryByTestId('hero-media-loading')).toBeNull();
  expect(screen.queryByTestId('hero-media-failed')).toBeNull();
  fetchMock.mockRestore();
});

test('a link to a print that cannot exist offers no other try', async () => {
  await open('..');
  expect(screen.getByTestId('print-detail-missing')).toBeOnTheScreen();
});
