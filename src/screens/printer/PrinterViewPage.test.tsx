import { create } from '@bufbuild/protobuf';
import { notifyManager } from '@tanstack/react-query';
import { NavigationContainer } from '@react-navigation/native';
import { act, fireEvent, screen, within } from '@testing-library/react-native';
import type { ReactNode } from 'react';

import {
  makeJob,
  makePhysicalStatus,
  makePrint,
  makePrinter,
  makePrintingStatus,
  makeQueueItem,
  makeRestPrinter,
  makeStatus,
} from '../../printer/model/makers';
import type { PrinterModel } from '../../printer/model/printerModel';
import { getPrinterTypeInfo } from '../../printer/catalogue/printerTypes';
import { PrinterModelContext, PrinterModelProvider, usePrinterModel } from '../../printer/model/PrinterModelProvider';
import { PRINTERS_KEY } from '../../skyhub/printers';
import { resetPrintTransitions } from '../../printer/commands/printTransitions';
import { seenPrints } from '../../printer/model/latestPrint';
import type { SkyhubPrinter } from '../../skyhub/printers';
import { ActiveNotificationEventsSchema } from '../../protocol/velmarin/devlane/shared/v1/active_notification_events_pb';
import { BuildPlatformState } from '../../protocol/velmarin/devlane/shared/v1/build_platform_state_pb';
import { PrintStatusType } from '../../protocol/velmarin/devlane/shared/v1/print_status_types_pb';
import type { ReplyError } from '../../protocol/velmarin/devlane/shared/v1/reply_error_pb';
import { Resolution } from '../../protocol/velmarin/devlane/shared/v1/resolution_pb';
import { PhysicalStatus_StatusFlags_TankMixer as TankMixer } from '../../protocol/velmarin/devlane/tavocielo/v1/physical_status_pb';
import { Status_UserFacingState as UserFacingState } from '../../protocol/velmarin/devlane/tavocielo/v1/status_pb';
import type { NatsDataState } from '../../realtime/broadcasts/dataStore';
import type { NatsBrokerHealth } from '../../realtime/broker/brokerHealth';
import { createFakeLink } from '../../realtime/commands/fakeLink';
import { DECISION_MS } from '../../ui/decisionTime';
import { createTestQueryClient, renderInApp } from '../../ui/testing';
import { PrinterAppBar } from './PrinterAppBar';
import { PrinterViewPage } from './PrinterViewPage';

/** The printer at the other end. */
let mockPrinter = createFakeLink('cloudyotter');

jest.mock('../../realtime/PrinterNatsProvider', () => ({
  usePrinterRealtime: () => mockPrinter.link,
  useNatsDataStore: () => mockPrinter.link.dataStore,
  useNatsRefresh: () => null,
}));
const mockBroker: Partial<NatsBrokerHealth> = { state: 'connected' };
jest.mock('../../realtime/broker/NatsBrokerProvider', () => ({
  useNatsBrokerHealth: () => mockBroker,
  useNatsBrokerConnection: () => null,
}));
jest.mock('../../realtime/commands/usePrinterLink', () => ({ usePrinterLink: () => mockPrinter.link }));

jest.mock('../../ui/TouchCover', () => {
  const { Text } = jest.requireActual<typeof import('react-native')>('react-native');
  return { TouchCover: () => <Text>resting</Text> };
});

/** What the printer was asked, each with the guid that it is about. */
const told = () => mockPrinter.asked.map(({ name, fields }) => [name, ...Object.values(fields)].join(' '));

const hear = (data: Partial<NatsDataState>) =>
  act(async () => mockPrinter.link.dataStore.setState({ ...data, statusUpdatedAt: new Date() }));

const settle = () => act(async () => jest.advanceTimersByTimeAsync(10));
const press = async (testID: string) => {
  await fireEvent.press(screen.getByTestId(testID));
  await settle();
};
/** The printer takes the latest command, or refuses it. */
const answer = async (refusal?: keyof typeof ReplyError) => {
  const asked = mockPrinter.asked.at(-1)!;
  if (refusal) asked.refuse(refusal);
  else asked.take();
  await act(async () => jest.advanceTimersByTimeAsync(500));
};
const isDisabled = (testID: string) => screen.getByTestId(testID).props.accessibilityState?.disabled === true;

/** A powder-bed printer that tells this of itself; none does yet. */
function PowderBed({ sensors, children }: { sensors: Partial<PrinterModel>; children: ReactNode }) {
  const model = usePrinterModel();
  const deviceInfo = { ...model.deviceInfo, printerTypeInfo: getPrinterTypeInfo('PYXK-1-0') };
  return <PrinterModelContext value={{ ...model, deviceInfo, ...sensors }}>{children}</PrinterModelContext>;
}

async function show(
  data: Partial<NatsDataState>,
  printer: SkyhubPrinter = makePrinter(),
  sensors?: Partial<PrinterModel>,
) {
  const page = <PrinterViewPage serial={printer.serial} onScreen insets={{ top: 0, bottom: 0 }} />;
  const queryClient = createTestQueryClient();
  queryClient.setQueryDefaults(PRINTERS_KEY, { enabled: false });
  queryClient.setQueryData(PRINTERS_KEY, [printer]);
  mockPrinter.link.dataStore.setState({ jobs: [makeJob()], printQueue: [], ...data, statusUpdatedAt: new Date() });
  await renderInApp(
    <PrinterModelProvider serial={printer.serial}>
      <PrinterAppBar onAccountPress={jest.fn()} onPrinterNamePress={jest.fn()} />
      {sensors ? <PowderBed sensors={sensors}>{page}</PowderBed> : page}
    </PrinterModelProvider>,
    { queryClient, wrapper: NavigationContainer },
  );
  await settle();
}

beforeAll(() => notifyManager.setScheduler(queueMicrotask));
beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  mockPrinter = createFakeLink('cloudyotter');
});
afterEach(async () => {
  seenPrints.clear();
  await act(resetPrintTransitions);
  jest.useRealTimers();
});

test('asks before it pauses, pauses once, and shows it at once', async () => {
  await show({ status: makePrintingStatus() });
  await press('printer-controls-pause');
  expect(told()).toEqual([]);
  const yes = screen.getByTestId('confirmation-confirm');
  await fireEvent.press(yes);
  await fireEvent.press(yes);
  await settle();
  expect(told()).toEqual(['requestPausePrint print-1']);
  expect(isDisabled('printer-controls-pause')).toBe(true);
  expect(isDisabled('printer-controls-abort')).toBe(true);
  await answer();
});

test('a pause that the printer refused is taken back, and said', async () => {
  await show({ status: makePrintingStatus() });
  await press('printer-controls-pause');
  await press('confirmation-confirm');
  await answer('BAD_PARAMETERS');
  expect(isDisabled('printer-controls-pause')).toBe(false);
  expect(screen.getByText('Failed to pause print')).toBeOnTheScreen();
});

test('a pause that the printer took and never carried out is said, too', async () => {
  await show({ status: makePrintingStatus() });
  await press('printer-controls-pause');
  await press('confirmation-confirm');
  await answer();
  await act(async () => jest.advanceTimersByTimeAsync(25_000));
  expect(screen.queryByText('Failed to pause print')).toBeNull();
  await hear({ status: makePrintingStatus() });
  await act(async () => jest.advanceTimersByTimeAsync(5000));
  expect(isDisabled('printer-controls-pause')).toBe(false);
  expect(screen.getByText('Failed to pause print')).toBeOnTheScreen();
});

test.each([
  ['abort', 'its print has ended', makePrintingStatus({ guid: 'print-2' })],
  ['pause', 'somebody else was quicker', makePrintingStatus({}, UserFacingState.PAUSED)],
])('the question before an %s closes when %s', async (command, _case, status) => {
  await show({ status: makePrintingStatus() });
  await press(`printer-controls-${command}`);
  await hear({ status });
  expect(screen.queryByTestId('confirmation-confirm')).toBeNull();
  expect(told()).toEqual([]);
});

const isResting = () => screen.queryByText('resting') !== null;
/** Counts from the frame after the change. */
const rest = (ms = DECISION_MS + 1) => act(async () => jest.advanceTimersByTimeAsync(ms));

test('the controls rest when they have changed by themselves, and not at a new layer', async () => {
  await show({ status: makePrintingStatus() });
  await rest();
  expect(isResting()).toBe(false);
  await hear({ status: makePrintingStatus({ printTimeElapsedMs: 1000, printTimeRemainingMs: 1000 }) });
  expect(isResting()).toBe(false);
  for (const change of [
    { status: makePrintingStatus({}, UserFacingState.PAUSED) },
    { status: makePrintingStatus({ guid: 'print-2' }, UserFacingState.PAUSED) },
    { status: makeStatus(), printQueue: [makeQueueItem('a')], jobs: [makeJob({ guid: 'a' }), makeJob({ guid: 'b' })] },
    { printQueue: [makeQueueItem('b'), makeQueueItem('a')] },
    { physicalStatus: makePhysicalStatus({ statusFlags: { tankMixer: TankMixer.MISSING } }) },
    { physicalStatus: makePhysicalStatus({ statusFlags: { tankMixer: TankMixer.PRESENT } }) },
  ]) {
    await hear(change);
    expect(isResting()).toBe(true);
    await rest();
    expect(isResting()).toBe(false);
  }
});

test('what a change moves rests until it has found its place, and what the user unfolds answers at once', async () => {
  const grow = (height: number) => fireEvent(screen.getByTestId('printer-page'), 'contentSizeChange', 360, height);
  await show({ status: makePrintingStatus() });
  await rest();
  await grow(1000);
  expect(isResting()).toBe(false);
  await hear({ status: makePrintingStatus({}, UserFacingState.PAUSED) });
  await rest(DECISION_MS / 2);
  await grow(1100);
  await rest(DECISION_MS / 2 + 50);
  expect(isResting()).toBe(true);
  await rest(DECISION_MS / 2);
  expect(isResting()).toBe(false);
});

test('while the link is down the controls stay where they are and send nothing', async () => {
  const question = { notificationEvent: { id: 'e1', title: 'Resin tank low' }, options: [Resolution.OK] };
  const notificationEvents = create(ActiveNotificationEventsSchema, { resolutionRequests: [question] });
  await show({ status: makePrintingStatus(), notificationEvents });
  expect(isDisabled('notification-option-ok')).toBe(false);
  mockPrinter.link.isConnected = false;
  await hear({});
  expect(isDisabled('notification-option-ok')).toBe(true);
  expect(isDisabled('printer-controls-pause')).toBe(true);
  await press('printer-controls-abort');
  expect(screen.queryByTestId('confirmation-confirm')).toBeNull();
});

test('a second press on resume waits until the printer has answered the first in deed', async () => {
  await show({ status: makePrintingStatus({}, UserFacingState.PAUSED) });
  await press('printer-controls-resume');
  await answer();
  await press('printer-controls-resume');
  expect(told()).toEqual(['requestResumePrint print-1']);
  await hear({ status: makePrintingStatus() });
  expect(isDisabled('printer-controls-pause')).toBe(false);
});

test.each([
  ['missing', TankMixer.MISSING, true],
  ['present', TankMixer.PRESENT, false],
])('one press tells the printer that its mixer is not %s after all', async (_mixer, tankMixer, isPresent) => {
  await show({ status: makeStatus(), physicalStatus: makePhysicalStatus({ statusFlags: { tankMixer } }) });
  await press('confirm-tank-mixer');
  expect(told()).toEqual([`requestConfirmTankMixer ${isPresent}`]);
  await answer();
});

test('a start that the printer refused says what it waits for', async () => {
  const substate = { case: 'substateNeedsUserConfirmationToPrint', value: {} } as const;
  const status = makeStatus({ state: { case: 'stateIdle', value: { substate } } });
  const physicalStatus = makePhysicalStatus({ buildPlatform: BuildPlatformState.UNCONFIRMED });
  await show({ status, physicalStatus, printQueue: [makeQueueItem()] });
  await press('printer-controls-start');
  await answer('INVALID_STATE_FOR_REQUEST');
  await answer('INVALID_STATE_FOR_REQUEST');
  expect(told()).toEqual(['requestStartJobFromQueue item-job-1', 'requestStartPrint job-1']);
  expect(screen.getByText('Failed to start job')).toBeOnTheScreen();
  expect(screen.getAllByText('Confirm Build Platform')).toHaveLength(2);
});

const NOT_READY = {
  case: 'stateIdle',
  value: { substate: { case: 'substateNotReadyToPrint', value: {} } },
} as const;

test.each([
  ['is open', makeStatus({ state: NOT_READY }), { coverClosed: false }, 'Cover Open'],
  [
    'updates itself',
    makeStatus({ userFacingState: UserFacingState.UPDATING, state: { case: 'stateFirmwareUpdate', value: {} } }),
    {},
    "The printer is busy and can't start this print right now.",
  ],
  [
    'needs help',
    makeStatus({ userFacingState: UserFacingState.ERROR, state: { case: 'stateError', value: {} } }),
    {},
    'Check Printer',
  ],
])('a printer that %s says at the next job why it cannot start', async (_case, status, parts, reason) => {
  await show({ status, physicalStatus: makePhysicalStatus(parts), printQueue: [makeQueueItem()] });
  expect(isDisabled('printer-controls-start')).toBe(true);
  expect(within(screen.getByTestId('start-block')).getByText(reason)).toBeOnTheScreen();
});

test('while the suggested jobs are awaited a card holds their place, and their own cards are there at once', async () => {
  await show({ status: makeStatus(), physicalStatus: makePhysicalStatus(), favoriteJobGuids: ['job-1'] });
  expect(screen.getByTestId('print-info-card')).toHaveTextContent(/Loading…/);
  expect(screen.getByTestId('hero-layers')).toBeOnTheScreen();
  expect(screen.queryByTestId('suggested-jobs')).toBeNull();
  await hear({ printHistory: [] });
  expect(screen.getByTestId('print-info-card')).toHaveTextContent(/Bracket/);
  expect(screen.getByTestId('suggested-job-start')).toBeOnTheScreen();
});

test('starts the next job once, however long the printer needs to begin', async () => {
  await show({ status: makeStatus(), physicalStatus: makePhysicalStatus(), printQueue: [makeQueueItem()] });
  await press('printer-controls-start');
  expect(screen.getByTestId('printer-status')).toHaveTextContent('Preparing');
  await answer();
  expect(screen.queryByTestId('printer-controls-start')).toBeNull();
  expect(told()).toEqual(['requestStartJobFromQueue item-job-1']);
  await hear({ status: makePrintingStatus(), printQueue: [] });
  expect(screen.queryByTestId('next-in-queue-card')).toBeNull();
  expect(screen.getByTestId('printer-controls-abort')).toBeOnTheScreen();
});

test.each([
  [PrintStatusType.ABORTED, 'PRINT ABORTED', 'Aborted'],
  [PrintStatusType.ERROR, 'PRINT FAILED', 'Failed'],
])('does not call a print finished that has ended too early', async (status, title, label) => {
  const printHistory = [makePrint({ guid: 'print-1', jobGuid: 'job-1', status })];
  await show({ status: makeStatus({ userFacingState: UserFacingState.FINISHED }), printHistory });
  expect(screen.getByText(title)).toBeOnTheScreen();
  expect(screen.getByText('"Bracket" did not finish printing.')).toBeOnTheScreen();
  expect(screen.getByTestId('printer-status')).toHaveTextContent(label);
});

test('tells how a print has ended that the printer still names, also when it was deleted', async () => {
  const status = makePrintingStatus({ status: PrintStatusType.ABORTED }, UserFacingState.FINISHED);
  await show({ status, physicalStatus: makePhysicalStatus(), printHistory: [] });
  expect(screen.getByTestId('printer-status')).toHaveTextContent('Aborted');
});

test.each([
  ['success', true],
  ['failure', false],
])('tells the printer of the %s that the user saw, and of which print', async (verdict, value) => {
  const printHistory = [makePrint({ guid: 'print-1', jobGuid: 'job-1', status: PrintStatusType.FINISHED })];
  await show({ status: makeStatus({ userFacingState: UserFacingState.FINISHED }), printHistory });
  await press(`print-vote-row-${verdict}`);
  const vote = { case: 'voteSuccess', value };
  expect(mockPrinter.asked.map(({ fields }) => fields)).toEqual([{ jobGuid: 'job-1', printGuid: 'print-1', vote }]);
  await answer();
});

test('an open cover hides neither a paused print nor its way on', async () => {
  const physicalStatus = makePhysicalStatus({ coverClosed: false });
  await show({ status: makePrintingStatus({}, UserFacingState.PAUSED), physicalStatus });
  expect(screen.getByTestId('printer-status')).toHaveTextContent('Cover Open');
  expect(screen.getByTestId('hero-state')).toHaveTextContent('PAUSED');
  await press('printer-controls-resume');
  await answer('INVALID_STATE_FOR_REQUEST');
  expect(screen.getByText('Failed to resume print')).toBeOnTheScreen();
  expect(screen.getAllByText('Cover Open')).toHaveLength(2);
});

test('an open cover leaves the print that has failed on the page', async () => {
  const physicalStatus = makePhysicalStatus({ coverClosed: false });
  const printHistory = [makePrint({ status: PrintStatusType.ERROR })];
  await show({ status: makeStatus({ userFacingState: UserFacingState.FINISHED }), physicalStatus, printHistory });
  expect(screen.getByText('PRINT FAILED')).toBeOnTheScreen();
  expect(screen.getByTestId('hero-state')).toHaveTextContent('FAILED');
  expect(screen.queryByTestId('no-jobs-in-queue-card')).toBeNull();
});

test.each([NaN, Infinity, -Infinity, 1e300])('shows a printer whose every number is %p', async (odd) => {
  const date = { $typeName: 'google.protobuf.Timestamp', seconds: 10n ** 17n, nanos: 0 } as const;
  const numbers = {
    printTimeElapsedMs: odd,
    printTimeRemainingMs: odd,
    layerTimeElapsedMs: odd,
    totalLayerTimeEstimatedMs: odd,
    totalPrintTimeEstimatedMs: odd,
    printStartDate: date,
    printFinishedDate: date,
  };
  const cartridge = {
    materialCode: 'X',
    measuredVolumeML: odd,
    originalVolumeML: odd,
    estimatedVolumeDispensedML: odd,
  };
  const data = {
    jobs: [makeJob({ volumeML: odd, layerThicknessMm: odd, totalPrintTimeEstimatedMs: odd })],
    printHistory: [makePrint(numbers)],
    physicalStatus: makePhysicalStatus({
      resinTarget: { temperature: { case: 'temperatureTargetC', value: odd } },
      cartridges: [{ cartridge: { case: 'cartridgeInserted', value: cartridge } }],
    }),
  };
  await show({ ...data, status: makePrintingStatus(numbers) });
  expect(screen.getByTestId('printer-controls-pause')).toBeOnTheScreen();
  await hear({ status: makeStatus({ userFacingState: UserFacingState.FINISHED }) });
  expect(screen.getByTestId('hero-state')).toHaveTextContent('DONE');
  await hear({ status: makeStatus(), printQueue: [makeQueueItem()] });
  expect(screen.getByTestId('next-in-queue-card')).toBeOnTheScreen();
  expect(screen.queryByText(/NaN|Infinity|Invalid|∞/)).toBeNull();
});

test('tells of the parts in the words of their cards, and nothing before they are known', async () => {
  await show({ status: makeStatus() });
  expect(screen.getByRole('image')).toHaveAccessibleName('Cloudy Otter');
  const physicalStatus = makePhysicalStatus({ tankLatched: false, buildPlatform: BuildPlatformState.REMOVE_PARTS });
  await hear({ physicalStatus });
  expect(screen.getByRole('image')).toHaveAccessibleName(
    'Build Platform: Remove print and clean, Tank: Close latches on both sides, Cartridge: Everyday Grey V5',
  );
});

test('says that the queue is empty only when the printer has said so', async () => {
  await show({ status: makeStatus(), printQueue: null });
  expect(screen.queryByTestId('no-jobs-in-queue-card')).toBeNull();
  await hear({ printQueue: [] });
  // jobs to suggest are awaited for a moment
  await act(async () => jest.advanceTimersByTimeAsync(1500));
  expect(screen.getByTestId('no-jobs-in-queue-card')).toBeOnTheScreen();
});

test('suggests nothing to a printer that has gone offline', async () => {
  const job = makeJob();
  await show({ status: makeStatus(), physicalStatus: makePhysicalStatus(), jobs: [job], favoriteJobGuids: [job.guid] });
  await act(async () => jest.advanceTimersByTimeAsync(1500));
  expect(screen.getByTestId('suggested-jobs')).toBeOnTheScreen();
  await hear({ subscriptionError: true });
  expect(screen.getByTestId('printer-offline-card')).toBeOnTheScreen();
  expect(screen.queryByTestId('suggested-jobs')).toBeNull();
});

test('a printer that is known by its REST record alone shows its print and offers no command', async () => {
  await show({}, makeRestPrinter({ last_pinged_at: new Date().toISOString() }));
  expect(screen.getByTestId('print-info-card')).toHaveTextContent(/Bracket/);
  expect(screen.queryByTestId(/printer-controls/)).toBeNull();
  expect(screen.queryByTestId('no-jobs-in-queue-card')).toBeNull();
});

test.each<[string, Partial<PrinterModel>, RegExp]>([
  [
    'all',
    {
      hopper: { massAmount: 4.2, fillFraction: 0.7, materialName: 'Nylon 12' },
      bedTemperatureC: 172.44,
      buildChamber: 'missing',
    },
    /Hopper LevelNylon 12< 4.2 kgBed Temperature172.4 °CBuild ChamberMissing/,
  ],
  [
    'no value',
    { hopper: 'unknown', bedTemperatureC: 'unknown', buildChamber: 'unknown' },
    /Hopper LevelUnknownBed TemperatureUnknownBuild ChamberUnknown/,
  ],
  ['no sensor', {}, /^(?!.*(Hopper|Bed Temperature|Chamber))/],
])('shows what a powder-bed printer tells of its parts: %s', async (_case, sensors, texts) => {
  await show({ status: makeStatus() }, makePrinter(), sensors);
  expect(screen.getByTestId('printer-page')).toHaveTextContent(texts);
});

test.each<[Partial<NatsBrokerHealth>, number, string, string]>([
  [{ state: 'connected' }, 15_000, 'printer-offline-card', 'Offline'],
  [{ state: 'connecting' }, 15_000, 'realtime-outage-card', 'No connection'],
  [{ state: 'disconnected', failureKind: 'offline' }, 0, 'realtime-outage-card', 'No connection'],
])('blames a silent printer only when the way to it is open: %j, after %d ms', async (health, waitMs, card, label) => {
  Object.assign(mockBroker, health);
  await show({ status: null });
  await act(async () => jest.advanceTimersByTimeAsync(waitMs));
  expect(screen.getAllByTestId(/(offline|outage)-card/)).toEqual([screen.getByTestId(card)]);
  expect(screen.getByTestId('printer-status')).toHaveTextContent(label);
});
