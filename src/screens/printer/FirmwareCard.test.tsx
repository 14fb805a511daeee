/*
 * Renders the firmware card in the app's own providers, against a fake printer link, and checks
 * which texts and buttons come out. Each test seeds the link's data store through one helper, lets
 * pending work finish, and then reads the screen or presses a button. The commands that the card
 * sends pile up on the fake link in the order they were asked, and a test answers or fails them by
 * index. Time is faked throughout, so holds of ten seconds or a minute pass at once.
 */
import { create } from '@bufbuild/protobuf';
import { notifyManager } from '@tanstack/react-query';
import { act, fireEvent, screen } from '@testing-library/react-native';

import { makePrinter, makeStatus } from '../../printer/model/makers';
import { PrinterModelProvider } from '../../printer/model/PrinterModelProvider';
import { PRINTERS_KEY } from '../../skyhub/printers';
import { resetFirmwareCheckCooldownStore } from '../../printer/commands/firmwareCheckCooldown';
import { FirmwareInfoSchema } from '../../protocol/velmarin/devlane/shared/v1/firmware_info_pb';
import { FirmwareUpdateSchema } from '../../protocol/velmarin/devlane/shared/v1/firmware_update_pb';
import { createFakeLink } from '../../realtime/commands/fakeLink';
import { createTestQueryClient, renderInApp } from '../../ui/testing';
import { FirmwareCard } from './FirmwareCard';

/**
 * The mocks below read this inside their functions, not when they are set up, so the link that is
 * put here before each test is the one the card gets. Jest lets a hoisted mock factory refer to an
 * outer variable only if its name starts with "mock".
 */
let mockPrinter = createFakeLink('cloudyotter');

jest.mock('../../realtime/PrinterNatsProvider', () => ({
  usePrinterRealtime: () => mockPrinter.link,
  useNatsDataStore: () => mockPrinter.link.dataStore,
}));
jest.mock('../../realtime/commands/usePrinterLink', () => ({ usePrinterLink: () => mockPrinter.link }));

const settle = () => act(async () => jest.advanceTimersByTimeAsync(10));

interface Shown {
  offered?: string;
  installed?: string;
}

/**
 * Leaving out the offer stores null, which is no report at all, while any string given makes a
 * report. The cases that differ only in this rely on it. The installed version defaults to one
 * that takes the commands.
 */
async function show({ offered, installed = '1.18.0-0' }: Shown = {}) {
  const printer = makePrinter();
  const queryClient = createTestQueryClient();
  // Keeps the seeded printer list from being fetched again.
  queryClient.setQueryDefaults(PRINTERS_KEY, { enabled: false });
  queryClient.setQueryData(PRINTERS_KEY, [printer]);
  mockPrinter.link.dataStore.setState({
    status: makeStatus(),
    statusUpdatedAt: new Date(),
    firmwareInfo: create(FirmwareInfoSchema, { version: installed }),
    firmwareUpdateAvailability: offered === undefined ? null : create(FirmwareUpdateSchema, { version: offered }),
  });
  await renderInApp(
    <PrinterModelProvider serial={printer.serial}>
      <FirmwareCard />
    </PrinterModelProvider>,
    { queryClient },
  );
  await settle();
}

// By default the query library notifies through a timer, which the fake clock would hold back; a
// microtask needs no clock.
beforeAll(() => notifyManager.setScheduler(queueMicrotask));
beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  mockPrinter = createFakeLink('cloudyotter');
});
afterEach(async () => {
  // The cooldown store lives outside the component, so a check in one test would otherwise silence
  // the button in the next.
  await act(resetFirmwareCheckCooldownStore);
  jest.useRealTimers();
});

// too old for the command, so that no button stands in the place of the verdict
const OLD = '1.17.0-0';
const TOO_OLD = '1.16.0-0';

test.each([
  [true, 'the printer has said so', { installed: OLD, offered: '' }, true],
  [false, 'nothing has been heard of updates', { installed: OLD }, true],
  [false, 'the link is down', { installed: OLD, offered: '' }, false],
  [false, 'the app asks for an update', { installed: TOO_OLD, offered: '' }, true],
])('calls the firmware up to date: %s, when %s', async (isUpToDate, _, shown, isConnected) => {
  // Has to come before the render, which reads the link as it is then.
  mockPrinter.link.isConnected = isConnected;
  await show(shown);
  expect(screen.getByTestId('firmware-card')).toHaveTextContent(new RegExp(shown.installed));
  expect(screen.queryByText('Up to date') !== null).toBe(isUpToDate);
});

test.each([
  ['too old for the app', { installed: TOO_OLD }, [true, true]],
  ['too old for the app, with a newer one at hand', { installed: TOO_OLD, offered: '1.20.1-0' }, [true, true]],
  ['only too old for the command, with a newer one at hand', { installed: OLD, offered: '1.20.1-0' }, [false, true]],
  ['one that takes the command', { offered: '1.20.1-0' }, [false, false]],
])('of firmware that is %s, says so and where the update is started', async (_case, shown, expected) => {
  await show(shown);
  const texts = [/too old for the app/, /touch screen/];
  expect(texts.map((text) => screen.queryByText(text) !== null)).toEqual(expected);
});

test('after a check the card says that it looks, and then what the check said', async () => {
  await show();
  await fireEvent.press(screen.getByTestId('firmware-check-now'));
  await settle();
  mockPrinter.asked[0]!.take();
  await settle();
  expect(screen.getByText('Checking for updates...')).toBeOnTheScreen();
  // Ten seconds is the card's hold on an awaited check. No offer was ever reported here, so the
  // verdict comes from the cooldown that the check began.
  await act(async () => jest.advanceTimersByTimeAsync(10_000));
  expect(screen.getByText('Up to date')).toBeOnTheScreen();
});

test('an update whose reply was lost is not launched again while it may be under way', async () => {
  await show({ offered: '1.20.1-0' });
  const update = () => fireEvent.press(screen.getByTestId('firmware-update-now'));
  const wait = (ms: number) => act(async () => jest.advanceTimersByTimeAsync(ms));
  await update();
  await settle();
  mockPrinter.asked[0]!.fail('TimeoutError');
  await wait(10_000);
  expect(screen.getByText(/^The printer did not answer/)).toBeOnTheScreen();
  await update();
  await wait(59_000);
  await update();
  await settle();
  // The presses right after the message and 59 seconds later have added nothing; once the full
  // minute is over, the next one is sent.
  expect(mockPrinter.asked).toHaveLength(1);
  await wait(1000);
  await update();
  await settle();
  expect(mockPrinter.asked).toHaveLength(2);
});
