/*
 * Tests which face the home screen shows for each state of the printers, and how it follows the
 * parameters of a link. `show` renders it in a navigator with a hand-made printer context and a
 * query client. The context decides between loading, error, empty and printer, while the list in
 * the query client decides whether a linked serial is known.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { onlineManager } from '@tanstack/react-query';
import { fireEvent, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { CurrentPrinterContext, type CurrentPrinterValue } from '../../printer/choice/CurrentPrinter';
import { makePrinter } from '../../printer/model/makers';
import { PRINTERS_KEY } from '../../skyhub/printers';
import { createTestQueryClient, renderInApp } from '../../ui/testing';
import { PrinterViewScreen } from './PrinterViewScreen';

// One pane that draws nothing is enough, as these tests only ask whether the pager's screen is
// there.
jest.mock('./panes', () => ({
  PANES: [{ key: 'printer', icon: '', label: () => '', getComponent: () => () => null }],
  DRAWER: { getComponent: () => () => null },
}));
jest.mock('../../screens/printer/PrinterAppBar', () => ({ PrinterAppBar: () => null }));

type Params = { serial?: string; pairPrinterSerial?: string };

const Stack = createNativeStackNavigator<{ Home: Params | undefined; Notifications: undefined }>();

/**
 * The list holds printer A and is not being fetched, so a link is decided at once: A is known, and
 * any other serial is not.
 */
function listed() {
  const queryClient = createTestQueryClient({ enabled: false });
  queryClient.setQueryData(PRINTERS_KEY, [makePrinter({ serial: 'A' })]);
  return queryClient;
}

async function show(value: Partial<CurrentPrinterValue>, params?: Params, queryClient = listed()) {
  // Without overrides this means loaded, no error and no printer, which is the empty view. `value`
  // comes last so that a test can replace each of these.
  const context = { isLoading: false, storageLoading: false, error: null, ...value } as CurrentPrinterValue;
  await renderInApp(
    <CurrentPrinterContext.Provider value={context}>
      <NavigationContainer>
        <Stack.Navigator screenOptions={{ headerShown: false }}>
          <Stack.Screen name="Home" component={PrinterViewScreen} initialParams={params} />
          <Stack.Screen name="Notifications">{() => <Text>Notifications of all</Text>}</Stack.Screen>
        </Stack.Navigator>
      </NavigationContainer>
    </CurrentPrinterContext.Provider>,
    { queryClient },
  );
}

const ERROR = new Error('no answer');

// The screen warns when there is an error and no printer; that is expected here and would only
// fill the output.
beforeEach(() => void jest.spyOn(console, 'warn').mockImplementation(() => {}));

test.each<[string, string, Partial<CurrentPrinterValue>]>([
  ['while the printers load', 'printer-loading-view', { isLoading: true }],
  ['while it is not known which one was shown last', 'printer-loading-view', { storageLoading: true }],
  ['when they could not be loaded', 'printer-error-view', { error: ERROR }],
  ['when there is none', 'printer-empty-view', {}],
  ['when there is one', 'printer-view-screen', { currentPrinter: makePrinter() }],
  // a refresh in the background that failed must not hide a running print
  ['when only a refresh has failed', 'printer-view-screen', { currentPrinter: makePrinter(), error: ERROR }],
])('%s, shows the %s', async (_, face, value) => {
  await show(value);
  expect(screen.getByTestId(face)).toBeOnTheScreen();
});

// Both cases have a query that is paused for want of a network. Only the first also has
// `isLoading`, and both together are needed for the waiting view; reading the stored choice needs
// no network.
test.each([
  ['without a remembered list', 'printer-waiting', { isLoading: true }],
  ['while the remembered choice is read', 'printer-loading-view', { storageLoading: true }],
])('without a network and %s, shows the %s', async (_, face, value) => {
  // Set before the render, because the query pauses when it tries to start its fetch.
  onlineManager.setOnline(false);
  await show(value, undefined, createTestQueryClient());
  expect(screen.getByTestId(face)).toBeOnTheScreen();
  // Goes first, as a mounted query that is paused would resume its fetch once the network is back.
  // The online state is shared by the tests of this file, so it has to be restored.
  await screen.unmount();
  onlineManager.setOnline(true);
});

test('loads the printers again on request', async () => {
  const refetch = jest.fn(async () => {});
  await show({ error: ERROR, refetch: refetch as never });
  await fireEvent.press(screen.getByTestId('printer-error-retry'));
  expect(refetch).toHaveBeenCalledTimes(1);
});

test('follows a link once, first to the new printer and then to the one it names', async () => {
  const asked: string[] = [];
  await show(
    {
      currentPrinter: makePrinter(),
      setPairPrinterSerial: (serial) => asked.push(`pair ${serial}`),
      selectPrinter: (serial) => asked.push(`select ${serial}`),
    },
    { serial: 'A', pairPrinterSerial: 'B' },
  );
  // The effect for pairing is declared before the one for the serial, which gives this order.
  // Exactly two entries show that a parameter is removed once applied and not followed again on
  // the next render.
  expect(asked).toEqual(['pair B', 'select A']);
});

test('shows the notifications for a link to a printer that the user does not have', async () => {
  const selectPrinter = jest.fn();
  // C is not in the cached list, and no fetch is running that could still bring it.
  await show({ currentPrinter: makePrinter(), selectPrinter }, { serial: 'C' });
  expect(screen.getByText('Notifications of all')).toBeOnTheScreen();
  expect(selectPrinter).not.toHaveBeenCalled();
});
