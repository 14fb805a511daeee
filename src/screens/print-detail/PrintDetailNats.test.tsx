/*
 * Renders `PrintDetailNats` in a real navigator against a fake printer link and checks what the
 * screen shows and offers. A test opens the screen with the data the printer has told, presses
 * buttons, lets the screen hear new data, and answers the requests collected in
 * `mockPrinter.asked` with `take` or `refuse`. Timers are faked, so time passes only where a test
 * or helper advances it.
 */
import { timestampFromMs } from '@bufbuild/protobuf/wkt';
import { createNavigationContainerRef, NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { notifyManager } from '@tanstack/react-query';
import { act, fireEvent, renderHook, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { beginPrintTransition, resetPrintTransitions } from '../../printer/commands/printTransitions';
import {
  makeJob,
  makePhysicalStatus,
  makePrint,
  makePrinter,
  makePrintingStatus,
  makeQueueItem,
  makeStatus,
} from '../../printer/model/makers';
import { normalizeSuggestedPrintFromNats } from '../../printer/model/normalizeNatsPrints';
import { PrinterModelProvider } from '../../printer/model/PrinterModelProvider';
import { removalScope, resetPendingRemovals, useWithoutPendingRemovals } from '../../prints/pendingRemovals';
import { BuildPlatformState } from '../../protocol/velmarin/devlane/shared/v1/build_platform_state_pb';
import { PrintStatusType } from '../../protocol/velmarin/devlane/shared/v1/print_status_types_pb';
import { Status_UserFacingState } from '../../protocol/velmarin/devlane/tavocielo/v1/status_pb';
import type { NatsDataState } from '../../realtime/broadcasts/dataStore';
import { createFakeLink } from '../../realtime/commands/fakeLink';
import { PRINTERS_KEY } from '../../skyhub/printers';
import { DECISION_MS } from '../../ui/decisionTime';
import { createTestQueryClient, renderInApp } from '../../ui/testing';
import { PrintDetailNats, type PrintDetailNatsProps } from './PrintDetailNats';

/** The printer at the other end. */
let mockPrinter = createFakeLink('cloudyotter');

// Jest lifts these mocks above the imports and lets their factories name outer variables only if
// these begin with `mock`. `mockPrinter` is read on each call, not once, so every test gets the
// link that `beforeEach` made for it.
jest.mock('../../realtime/PrinterNatsProvider', () => ({
  usePrinterRealtime: () => mockPrinter.link,
  useNatsDataStore: () => mockPrinter.link.dataStore,
  useNatsRefresh: () => null,
}));
jest.mock('../../realtime/broker/NatsBrokerProvider', () => ({
  useNatsBrokerHealth: () => ({ state: 'connected' }),
  useNatsBrokerConnection: () => null,
}));
jest.mock('../../realtime/commands/usePrinterLink', () => ({ usePrinterLink: () => mockPrinter.link }));
// The cover is replaced by a text, so a test can tell from `resting` whether it is on the screen.
jest.mock('../../ui/TouchCover', () => ({ TouchCover: () => mockRecord('resting') }));
const mockRecord = (text: string) => <Text>{text}</Text>;
// The view of the service is replaced as well: these tests check that it is chosen, not what it
// shows.
jest.mock('./PrintDetailSkyhub', () => ({ PrintDetailSkyhub: () => mockRecord('the record of the service') }));

const printer = makePrinter();
const queued = { jobs: [makeJob()], printQueue: [makeQueueItem()], printHistory: [], status: makeStatus() };

/**
 * Advancing inside `act` lets timers, the promises between them and the React updates they cause
 * finish before the next check.
 */
const settle = (ms = 10) => act(async () => jest.advanceTimersByTimeAsync(ms));
/**
 * Plays one broadcast. A test names just the fields that change and relies on the others keeping
 * their values; `statusUpdatedAt` is renewed each time, so even an empty change reaches the
 * screen.
 */
const hear = async (data: Partial<NatsDataState>) => {
  await act(async () => mockPrinter.link.dataStore.setState({ ...data, statusUpdatedAt: new Date() }));
  await settle();
};
const press = async (testID: string) => {
  await fireEvent.press(screen.getByTestId(testID));
  await settle();
};
/**
 * `getByTestId` throws when the button is absent, so false means a button that is there and not
 * busy.
 */
const isBusy = (testID: string) => screen.getByTestId(testID).props.accessibilityState?.busy === true;

/**
 * The defaults open `job-1` as a job that has not run, without its hero; `print` overrides single
 * props.
 */
async function open(data: Partial<NatsDataState>, print: Partial<PrintDetailNatsProps> = {}) {
  const queryClient = createTestQueryClient();
  // The list of printers comes from the cache alone, since a disabled query does not fetch by
  // itself.
  queryClient.setQueryDefaults(PRINTERS_KEY, { enabled: false });
  queryClient.setQueryData(PRINTERS_KEY, [printer]);
  mockPrinter.link.dataStore.setState({ ...data, statusUpdatedAt: new Date() });
  const navigation = createNavigationContainerRef<Record<'Home' | 'PrintDetail', undefined>>();
  const Stack = createNativeStackNavigator();
  await renderInApp(
    <PrinterModelProvider serial={printer.serial}>
      <NavigationContainer ref={navigation}>
        <Stack.Navigator initialRouteName="Home" screenOptions={{ headerShown: false }}>
          <Stack.Screen name="Home">{() => null}</Stack.Screen>
          <Stack.Screen name="PrintDetail">
            {() => <PrintDetailNats jobGuid="job-1" printGuid={null} printer={printer} showHero={false} {...print} />}
          </Stack.Screen>
        </Stack.Navigator>
      </NavigationContainer>
    </PrinterModelProvider>,
    { queryClient },
  );
  // Going there from Home leaves a screen underneath, which a finished deletion needs in order to
  // go back.
  await act(async () => navigation.navigate('PrintDetail'));
  await settle();
  return navigation;
}

// Query notifications are normally sent from a timer, which would stand still under fake timers.
// As microtasks they arrive within the same `act`.
beforeAll(() => notifyManager.setScheduler(queueMicrotask));
beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  mockPrinter = createFakeLink('cloudyotter');
});
// Transitions and pending removals outlive a rendered screen, so without the reset one test would
// leak into the next. It runs in `act` because a mounted screen may still react to it.
afterEach(async () => {
  await act(async () => {
    resetPrintTransitions();
    resetPendingRemovals();
  });
  jest.useRealTimers();
});

// The queue entry is never taken away in this test. That the start button stays gone therefore
// shows that the screen follows the run, even in the gap between the printer's idle status and the
// entry in the history.
test('a job that is started here is followed to its end, and is at no moment offered again', async () => {
  await open(queued);
  await press('print-detail-start-job');
  expect(mockPrinter.asked).toHaveLength(1);
  mockPrinter.asked[0]!.take();
  await settle();
  // another copy of the job still waits: it is the run that counts now
  expect(isBusy('print-detail-start-job')).toBe(true);
  await hear({ status: makePrintingStatus() });
  expect(screen.queryByTestId('print-detail-start-job')).toBeNull();

  // the end is reported before the history has it
  await hear({ status: makeStatus() });
  expect(screen.getByTestId('print-info-card')).toBeOnTheScreen();
  expect(screen.queryByTestId('print-detail-start-job')).toBeNull();
  await hear({ printHistory: [makePrint()] });
  expect(screen.getByText('Print Succeeded')).toBeOnTheScreen();
  expect(screen.getByTestId('print-delete-job')).toBeOnTheScreen();
});

// Each round first waits twice the decision time, so that the cover from the change before has
// gone, and then looks 10 ms after the new change. The changes build on each other: the print
// starts while the entry is back in the queue.
test('the buttons rest when the job has left the queue, came back, or prints', async () => {
  await open(queued);
  for (const change of [{ printQueue: [] }, { printQueue: [makeQueueItem()] }, { status: makePrintingStatus() }]) {
    await settle(2 * DECISION_MS);
    expect(screen.queryByText('resting')).toBeNull();
    await hear(change);
    expect(screen.getByText('resting')).toBeOnTheScreen();
  }
});

// Here the same job prints while an entry of it waits, and the screen was opened on the job. The
// entry wins as long as it is there; once it has gone, the run is shown.
test('a job in the queue is not mistaken for another run of it', async () => {
  await open({ ...queued, status: makePrintingStatus() });
  expect(screen.getByTestId('print-detail-start-job')).toBeOnTheScreen();
  await hear({ printQueue: [] });
  expect(screen.queryByTestId('print-detail-start-job')).toBeNull();
});

// A history of null has not been heard yet, so the skeleton stays. A history that lacks `print-9`
// is an answer, and only then does the service take over.
test('a run that the printer does not know is taken from the service, once the history is there', async () => {
  await open({ ...queued, printHistory: null }, { printGuid: 'print-9' });
  expect(screen.getByTestId('print-detail-skeleton')).toBeOnTheScreen();
  await hear({ printHistory: [makePrint()] });
  expect(screen.getByText('the record of the service')).toBeOnTheScreen();
});

// No deletion was asked for here, so the view is not kept. The check comes 10 ms after the history
// was emptied.
test('a print that somebody else deletes from the history is taken from the service at once', async () => {
  const ended = makePrint({ printFinishedDate: timestampFromMs(Date.now()) });
  await open({ ...queued, isCaughtUp: true, printHistory: [ended] }, { printGuid: 'print-1' });
  expect(screen.getByText('Print Succeeded')).toBeOnTheScreen();
  await hear({ printHistory: [] });
  expect(screen.getByText('the record of the service')).toBeOnTheScreen();
});

// The status still names the print and even gives 60,000 ms remaining, but its state is finished.
// The history calls the print aborted, and that outcome is the one to be shown.
describe('a print that its finished printer still names', () => {
  const status = makePrintingStatus({ printTimeRemainingMs: 60_000 }, Status_UserFacingState.FINISHED);
  const printHistory = [makePrint({ status: PrintStatusType.ABORTED })];

  test('is over, and can be deleted or printed again', async () => {
    await open({ ...queued, printQueue: [], status, printHistory }, { printGuid: 'print-1' });
    expect(screen.getByText('Print Aborted')).toBeOnTheScreen();
    expect(screen.getByTestId('print-delete-job')).toBeOnTheScreen();
  });

  // Opened by its job alone, the screen must go on offering a start. The finished run must not
  // take the job's place, whether the history is unknown, lists the run or is empty.
  test('does not stand for its job, also before the history has come and after it was deleted', async () => {
    await open({ ...queued, printQueue: [], status, printHistory: null });
    await hear({ printHistory });
    expect(screen.getByTestId('print-detail-start-job')).toBeOnTheScreen();
    await hear({ printHistory: [] });
    expect(screen.getByTestId('print-detail-start-job')).toBeOnTheScreen();
  });
});

// As with the history, null means not heard yet and an empty list means that the job is gone.
test('a job that the printer has no more is not available', async () => {
  await open({ ...queued, jobs: null });
  expect(screen.getByTestId('print-detail-skeleton')).toBeOnTheScreen();
  await hear({ jobs: [] });
  expect(screen.getByText('This print is no longer available on the printer.')).toBeOnTheScreen();
});

// Nothing is sent before the confirmation. When the job vanishes first, the card has to stay,
// because the deletion is still under way. The request itself is never answered here: the history
// without the print is enough to end it and go back.
test('a deletion asks first, keeps the last view until the printer has answered, and then goes back', async () => {
  const navigation = await open({ ...queued, printQueue: [], printHistory: [makePrint()] }, { printGuid: 'print-1' });
  await press('print-delete-job');
  expect(mockPrinter.asked).toHaveLength(0);
  await press('confirmation-confirm');
  expect(mockPrinter.asked).toMatchObject([{ fields: { jobGuid: 'job-1', printGuid: 'print-1' } }]);
  await hear({ jobs: [] });
  expect(screen.getByTestId('print-info-card')).toBeOnTheScreen();
  await hear({ printHistory: [] });
  await settle(500);
  expect(navigation.getCurrentRoute()?.name).toBe('Home');
});

test('a refused start says what the printer waits for, and a print that waits is paused', async () => {
  const substate = { case: 'substateNeedsUserConfirmationToPrint', value: {} } as const;
  const status = makeStatus({ state: { case: 'stateIdle', value: { substate } } });
  const physicalStatus = makePhysicalStatus({ buildPlatform: BuildPlatformState.UNCONFIRMED });
  await open({ ...queued, status, physicalStatus });
  await press('print-detail-start-job');
  mockPrinter.asked[0]!.refuse('INVALID_STATE_FOR_REQUEST');
  await settle(500);
  // A refused start may be asked again. The `?.` lets the test hold whether or not a second
  // request was made.
  mockPrinter.asked[1]?.refuse('INVALID_STATE_FOR_REQUEST');
  await settle(500);
  expect(screen.getByText('Confirm Build Platform')).toBeOnTheScreen();

  await hear({ printQueue: [], status: makePrintingStatus({}, Status_UserFacingState.PAUSED) });
  expect(screen.getByText('PRINT PAUSED')).toBeOnTheScreen();
});

// Both entries hold `job-1` and differ only in their own guid, so the job guid alone cannot tell
// which one is meant.
describe('a job that stands in the queue twice', () => {
  const [first, second] = ['first', 'second'].map((guid) => makeQueueItem('job-1', undefined, guid));
  const twice = { ...queued, printQueue: [first!, second!] };
  const asked = () => mockPrinter.asked.map(({ fields }) => fields);

  // The refused deletion leaves the entry in the queue, so it can be started afterwards. Both
  // requests must name `second`, although `first` stands before it.
  test('is removed and started by the entry that was opened', async () => {
    await open(twice, { queueItemGuid: 'second' });
    await press('print-delete-job');
    await press('confirmation-confirm');
    mockPrinter.asked[0]!.refuse('BAD_PARAMETERS');
    await settle(500);
    await press('print-detail-start-job');
    expect(asked()).toMatchObject([{ queueItemGuid: 'second' }, { queueItemGuid: 'second' }]);
    mockPrinter.asked[1]!.take();
    await settle();
  });

  // The remaining entry holds the same job, but the user did not open it. Deleting is therefore no
  // longer offered, while the job itself can still be started.
  test('loses no other entry once that one has gone', async () => {
    await open(twice, { queueItemGuid: 'first' });
    await hear({ printQueue: [second!] });
    expect(screen.queryByTestId('print-delete-job')).toBeNull();
    await press('print-detail-start-job');
    expect(asked()).toMatchObject([{ jobGuid: 'job-1' }]);
  });

  // The opened entry has left the queue and its job prints, so the run is shown. The entry that
  // still waits must not bring the start button back, unlike for a screen opened without an entry.
  test('shows its run, although the other entry still waits', async () => {
    await open(twice, { queueItemGuid: 'second' });
    await hear({ status: makePrintingStatus(), printQueue: [first!] });
    expect(screen.queryByTestId('print-detail-start-job')).toBeNull();
  });
});

test('a job can be started only over a link, and is not busy with the start of another one', async () => {
  const isDisabled = () => screen.getByTestId('print-detail-start-job').props.accessibilityState?.disabled === true;
  await open(queued);
  expect(isDisabled()).toBe(false);
  // This is a plain property and tells nobody of its change, so the empty broadcast that follows
  // is what makes the screen read it again.
  mockPrinter.link.isConnected = false;
  await hear({});
  expect(isDisabled()).toBe(true);

  // The transition belongs to the same printer but to another job, so it must not mark this job's
  // button as busy.
  const other = normalizeSuggestedPrintFromNats(makeJob({ guid: 'other' }));
  await act(async () => void beginPrintTransition(printer.serial, 'starting', other));
  expect(isBusy('print-detail-start-job')).toBe(false);
});

// The row is run through the filter that hides prints under deletion. It comes back unchanged,
// which shows that the refusal has also lifted the pending removal.
test('a refused deletion is said, and the print stays', async () => {
  const navigation = await open({ ...queued, printHistory: [makePrint()] }, { printGuid: 'print-1' });
  await press('print-delete-job');
  await press('confirmation-confirm');
  mockPrinter.asked[0]!.refuse('BAD_PARAMETERS');
  await settle(500);
  expect(screen.getByText('Failed to delete print')).toBeOnTheScreen();
  expect(navigation.getCurrentRoute()?.name).toBe('PrintDetail');
  const rows = [{ key: 'print-1' }];
  const list = await renderHook(() => useWithoutPendingRemovals(removalScope('history', printer.serial), rows));
  expect(list.result.current).toEqual(rows);
});

// The link is left connected here. The error of the subscription alone has to block the start and
// give the reason.
test('a job cannot be started while its printer is offline, and says so', async () => {
  await open(queued);
  expect(screen.queryByTestId('start-block')).toBeNull();
  await hear({ subscriptionError: true });
  expect(screen.getByTestId('print-detail-start-job').props.accessibilityState?.disabled).toBe(true);
  expect(screen.getByText('Printer offline')).toBeOnTheScreen();
});
