/*
 * Runs the settings screen against a small service kept in memory, with rows of settings, a list
 * of printers and a profile. The tests press switches, move a fake clock, and compare what was
 * sent, what the service then holds and what the screen shows. Many of them are about timing:
 * leaving before a save, replies that come late or not at all, and changes made on another phone
 * meanwhile. What outlives the screen, such as the savers and the last ticks, is reset after each
 * test.
 */
import { NavigationContainer } from '@react-navigation/native';
import { notifyManager } from '@tanstack/react-query';
import { act, fireEvent, screen } from '@testing-library/react-native';

import { lastTicks } from '../../notifications/lastTicks';
import { resetNotificationSettings } from '../../notifications/settingsSavers';
import { makePrinter } from '../../printer/model/makers';
import { type RestRequest, sendRest } from '../../session/restClient';
import { NOTIFICATION_SETTINGS_KEY } from '../../skyhub/notificationSettings';
import { PRINTERS_KEY } from '../../skyhub/printers';
import { USER_PROFILE_KEY } from '../../skyhub/userProfile';
import { createTestQueryClient, renderInApp } from '../../ui/testing';
import { NotificationSettingsScreen } from './NotificationSettingsScreen';

jest.mock('../../session/restClient');

/**
 * One setting of the service, for one printer and one type of event.
 */
interface Row {
  id: number;
  printer: string;
  type: string;
  /**
   * 0 is off, anything above it on.
   */
  push_notification_level: number;
  /** The app knows nothing of it. */
  email_level: number;
}

/**
 * The email level is always 2, so a save that loses this field shows up when the sent rows are
 * compared.
 */
const row = (id: number, printer: string, type: string, level: number): Row => ({
  id,
  printer,
  type,
  push_notification_level: level,
  email_level: 2,
});

let rows: Row[];
/** The service adds them when it is asked to complete the settings. */
let missing: Row[];
let printers: string[];
let isOnlyOwn: boolean;
/**
 * Requests that fail, written as method and address, such as "PATCH /skyhub/v1/my/userprofile/".
 */
let refused: string[];
/**
 * The bodies of all writes that were let through, in their order.
 */
let sent: unknown[];
/**
 * Kept when the screen is unmounted, so showing it again within a test finds the cache of the
 * first time.
 */
let client: ReturnType<typeof createTestQueryClient>;

async function service({ method = 'GET', url, data }: RestRequest) {
  // Comes before the body is noted, so a refused write never appears among those sent.
  if (refused.includes(`${method} ${url}`)) throw new Error('no reply');
  if (method !== 'GET' && data) sent.push(data);
  const saved = (data as { data?: Row[] } | undefined)?.data ?? [];
  // A saved row takes the place of the whole old one with the same id, so a field left out by the
  // app would be gone.
  rows = rows.map((known) => saved.find(({ id }) => id === known.id) ?? known);
  // Taking the rows out makes a second request for completion create nothing.
  const created = url.endsWith('check-and-fix/') ? missing.splice(0) : [];
  rows = [...rows, ...created];
  // Built after the changes above, so a reply already shows them. The profile echoes what was just
  // sent, but isOnlyOwn keeps the value the test gave it.
  const replies: Record<string, unknown> = {
    '/skyhub/v1/my/notifications/': rows,
    '/skyhub/v1/my/notifications/check-and-fix/': { created_count: created.length },
    '/skyhub/v1/my/userprofile/': { user: { id: 1 }, only_user_notifications: isOnlyOwn, ...(data as object) },
    '/skyhub/v1/my/groups/': [],
    '/skyhub/v1/my/printers/?detailed=True': printers.map((serial) => makePrinter({ serial })),
  };
  return { status: 200, headers: new Headers(), data: replies[url] };
}

/**
 * With fake timers this ends only when a test moves the clock.
 */
const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
const answerAfter = (ms: number) =>
  jest.mocked(sendRest).mockImplementation(async (request) => {
    // The change takes effect at once and only the reply is late, so for a while the service knows
    // more than the phone.
    const reply = await service(request);
    await wait(ms);
    return reply;
  });

/**
 * Even with 0 ms it lets waiting promises and due timers run, and React take in the result.
 */
const settle = (ms = 0) => act(async () => jest.advanceTimersByTimeAsync(ms));
const press = async (testID: string) => {
  await fireEvent.press(screen.getByTestId(testID));
  await settle();
};
async function show() {
  const view = await renderInApp(
    <NavigationContainer>
      <NotificationSettingsScreen />
    </NavigationContainer>,
    { queryClient: client },
  );
  // Time for the first replies to arrive and be drawn.
  await settle(100);
  return view;
}

beforeEach(() => {
  // Set before each test, because one of them puts a slower scheduler in its place.
  notifyManager.setScheduler(queueMicrotask);
  jest.useFakeTimers();
  jest.mocked(sendRest).mockImplementation(service);
  rows = [row(1, 'A', 'PRINT_START', 1), row(2, 'B', 'PRINT_START', 1), row(3, 'A', 'PRINT_ERROR', 0)];
  missing = [];
  printers = ['A', 'B'];
  isOnlyOwn = false;
  refused = [];
  sent = [];
  client = createTestQueryClient();
});
afterEach(() => {
  resetNotificationSettings();
  lastTicks.reset();
  jest.useRealTimers();
});

test('a switch that is set just before leaving is sent, with all that the service had said of it', async () => {
  const { unmount } = await show();
  await press('notif-event-PRINT_START');
  // A press is not sent at once but held back for a moment; leaving the screen must not lose it.
  expect(sent).toEqual([]);
  await unmount();
  await settle();
  // One switch stands for the same event on all printers, so the rows of both A and B go out, each
  // complete.
  expect(sent).toEqual([{ data: [row(1, 'A', 'PRINT_START', 0), row(2, 'B', 'PRINT_START', 0)] }]);
});

test('what cannot be saved is said, kept, and sent again, and the last press wins', async () => {
  refused = ['PATCH /skyhub/v1/my/userprofile/'];
  const { unmount } = await show();
  await press('notif-scope-mine');
  expect(screen.getByText('Something went wrong. Please try again.')).toBeOnTheScreen();
  await unmount();

  // Comes back after the failed save and finds the choice that the service never got.
  await show();
  expect(screen.getByTestId('notif-scope-mine')).toBeChecked();
  refused = [];
  await press('notif-scope-all');
  await settle(5000);
  // The refused choice is not sent after all, as the later press has replaced it.
  expect(sent).toEqual([{ only_user_notifications: false }]);
});

test('says that the settings could not be loaded, and loads and completes them on request', async () => {
  // Moves all rows from the service's list to those it adds only on completion.
  missing = rows.splice(0);
  refused = ['GET /skyhub/v1/my/notifications/', 'POST /skyhub/v1/my/notifications/check-and-fix/'];
  await show();
  await settle(5000);
  expect(screen.getByTestId('notification-settings-failed')).toBeOnTheScreen();
  refused = [];
  // Loading alone would bring an empty list, so the ticked event below proves that the completion
  // ran as well.
  await press('notification-settings-retry');
  await settle(100);
  expect(screen.getByTestId('notif-event-PRINT_START')).toBeChecked();
});

test.each([0, 50])('does not take the first, empty list for a lack of printers: rows come after %i ms', async (ms) => {
  missing = rows.splice(0);
  jest.mocked(sendRest).mockImplementation(async (request) => {
    if (!request.url.endsWith('check-and-fix/')) return service(request);
    await wait(ms);
    // From the completion on, the list can no longer be read. The screen is left with the empty
    // one from before, although the service now has rows.
    refused = ['GET /skyhub/v1/my/notifications/'];
    return service(request);
  });
  await show();
  await settle(5000);
  refused = [];
  // With reading possible again, a retry has to find the rows that the completion created.
  await press('notification-settings-retry');
  await settle(100);
  expect(screen.getByTestId('notif-event-PRINT_START')).toBeChecked();
});

test('what another phone changes after his press shows here, too, also when he came back while it was on its way', async () => {
  const { unmount } = await show();
  // Slow enough that both saves are still on their way when the screen is left and opened again.
  answerAfter(300);
  await press('notif-event-PRINT_START');
  await press('notif-scope-mine');
  await unmount();
  await show();
  // No reply has come yet, so this is his own press and not the word of the service.
  expect(screen.getByTestId('notif-event-PRINT_START')).not.toBeChecked();
  await settle(1000);
  // The other phone has switched the event on again for A alone, and the scope back to all.
  rows = [row(1, 'A', 'PRINT_START', 1), row(2, 'B', 'PRINT_START', 0), row(3, 'A', 'PRINT_ERROR', 0)];
  isOnlyOwn = false;
  await act(async () => void client.refetchQueries());
  await settle(1000);
  expect(screen.getByTestId('notif-event-PRINT_START')).toBeChecked();
  // B has no row left that is on, which is what unticks a printer.
  expect(screen.getByTestId('notif-printer-B')).not.toBeChecked();
  expect(screen.getByTestId('notif-scope-all')).toBeChecked();
});

test('a switch does not turn back for a moment when its press has arrived', async () => {
  await show();
  // Delays the cache's news to the screen by 30 ms, which widens the gap between a save that is
  // done and a screen that knows of it.
  notifyManager.setScheduler((tell) => setTimeout(tell, 30));
  await press('notif-event-PRINT_START');
  // Looks every 10 ms, since a single look at the end would miss a switch that flips back briefly.
  for (let ms = 0; ms < 800; ms += 10) {
    await settle(10);
    expect(screen.getByTestId('notif-event-PRINT_START')).not.toBeChecked();
  }
  expect(pairs()).toEqual([]);
});

test('a profile that was asked before his press, and comes after it, takes nothing back', async () => {
  // Dated long ago, so the profile is shown from the cache and asked for again.
  client.setQueryData(USER_PROFILE_KEY, { user: { id: '1' } }, { updatedAt: 1 });
  jest.mocked(sendRest).mockImplementation(async (request) => {
    const reply = await service(request);
    // Only the reading of the profile is held up. Its reply is made before the press and arrives 3
    // seconds later with the old scope.
    if (request.url === USER_PROFILE_KEY[0] && !request.method) await wait(3000);
    return reply;
  });
  const { unmount } = await show();
  await press('notif-scope-mine');
  await settle(5000);
  await unmount();
  await show();
  // The late reply must neither undo the choice nor cause a second save.
  expect(sent).toEqual([{ only_user_notifications: true }]);
  expect(screen.getByTestId('notif-scope-mine')).toBeChecked();
});

test('a press on settings of yesterday leaves alone what another phone has changed since', async () => {
  // The cached copy has PRINT_ERROR off for A, while the service, changed below, has it on.
  client.setQueryData(NOTIFICATION_SETTINGS_KEY, rows, { updatedAt: 1 });
  rows = [row(1, 'A', 'PRINT_START', 1), row(2, 'B', 'PRINT_START', 1), row(3, 'A', 'PRINT_ERROR', 1)];
  jest.mocked(sendRest).mockImplementation(async (request) => {
    // Reading takes 3 seconds, so the press falls while the screen still shows the old copy.
    if (!request.method) await wait(3000);
    return service(request);
  });
  client.setQueryData(USER_PROFILE_KEY, { user: { id: '1' } });
  await show();
  expect(screen.getByTestId('notif-event-PRINT_ERROR')).not.toBeChecked();
  await press('notif-printer-B');
  await settle(5000);
  await settle(5000);
  // Switching off B takes away its own row only. A save built from the old copy of all rows would
  // have turned A:PRINT_ERROR off again.
  expect(pairs()).toEqual(['A:PRINT_START', 'A:PRINT_ERROR']);
  expect(screen.getByTestId('notif-event-PRINT_ERROR')).toBeChecked();
});

/**
 * Printer and type of each row that is on, in the order of the service.
 */
const pairs = () => rows.flatMap((row) => (row.push_notification_level > 0 ? [`${row.printer}:${row.type}`] : []));

// The delays let the press fall at different moments while the new printer's rows are being
// fetched, created and adjusted.
test.each([0, 250, 600, 900, 2000])(
  'a printer that comes brings only the pushes that he wants, also when he presses %i ms later',
  async (ms) => {
    printers = ['A'];
    // He wants only PRINT_ERROR. The rows of B, created later, all start switched on.
    rows = [row(1, 'A', 'PRINT_START', 0), row(2, 'A', 'PRINT_ERROR', 1), row(3, 'A', 'PRINT_FINISHED', 0)];
    await show();
    answerAfter(200);
    printers = ['A', 'B'];
    missing = [row(4, 'B', 'PRINT_START', 1), row(5, 'B', 'PRINT_ERROR', 1), row(6, 'B', 'PRINT_FINISHED', 1)];
    await act(async () => void client.refetchQueries({ queryKey: PRINTERS_KEY }));
    await settle(ms);
    // The new row of B must not tick an event that he had switched off.
    expect(screen.getByTestId('notif-event-PRINT_START')).not.toBeChecked();
    await press('notif-event-PRINT_START');
    await settle(5000);
    // B ends up with the event just pressed and the one wanted before, but without PRINT_FINISHED,
    // which the service had switched on.
    expect(pairs()).toEqual(['A:PRINT_START', 'A:PRINT_ERROR', 'B:PRINT_START', 'B:PRINT_ERROR']);
    expect(screen.getByTestId('notif-event-PRINT_FINISHED')).not.toBeChecked();
    expect(screen.getByTestId('notif-printer-B')).toBeChecked();
  },
);

test('who has switched off his only printer finds his events again, and what he ticks is sent', async () => {
  rows = [row(1, 'A', 'PRINT_START', 0), row(2, 'A', 'PRINT_ERROR', 1)];
  const { unmount } = await show();
  // Switching off the only printer sets all its rows to 0, so the service no longer tells which
  // events he had chosen.
  await press('notif-printer-A');
  await settle(1000);
  expect(pairs()).toEqual([]);
  await unmount();

  // as after a new start
  resetNotificationSettings();
  // A new cache, while lastTicks is not reset here: the ticks from before have to survive the
  // restart.
  client = createTestQueryClient();
  await show();
  expect(screen.getByTestId('notif-printer-A')).not.toBeChecked();
  // Ticked although its row is 0 by now.
  expect(screen.getByTestId('notif-event-PRINT_ERROR')).toBeChecked();
  await press('notif-printer-A');
  await settle(1000);
  // Only the event that was on before comes back; PRINT_START stays off.
  expect(pairs()).toEqual(['A:PRINT_ERROR']);
});
