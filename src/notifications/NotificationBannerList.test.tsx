/*
 * Renders the banner list against a fake printer link and checks which buttons appear, what is
 * sent and which texts are shown. Each test starts with a fresh link named 'one' and fake timers;
 * the link records requests, which a test may refuse by hand. Because a request stays pending
 * until it is answered, the tests can look at the banner while its buttons are locked.
 */
import { notifyManager } from '@tanstack/react-query';
import { act, fireEvent, screen } from '@testing-library/react-native';

import { i18n } from '../i18n/i18n';
import type { NormalizedNotificationEvent } from '../printer/model/normalizedStatus';
import { Resolution } from '../protocol/velmarin/devlane/shared/v1/resolution_pb';
import { createFakeLink } from '../realtime/commands/fakeLink';
import { usePrinterLink } from '../realtime/commands/usePrinterLink';
import { renderInApp } from '../ui/testing';
import { NotificationBannerList } from './NotificationBannerList';
import { de } from './printerErrors/de';

// Jest hoists this above the imports, so the components get the mocked hook whose return value
// inView sets.
jest.mock('../realtime/commands/usePrinterLink');

let printer: ReturnType<typeof createFakeLink>;

/**
 * Replaces the link and the variable together, so sent lists the requests of the latest printer
 * and forgets those of the one before.
 */
function inView(natsSerial: string) {
  printer = createFakeLink(natsSerial);
  jest.mocked(usePrinterLink).mockReturnValue(printer.link);
}

const sent = () => printer.asked.map(({ name, fields }) => ({ name, ...fields }));

/**
 * The options are deliberately out of display order, and CANCELED is among them although it has no
 * button.
 */
const event: NormalizedNotificationEvent = {
  key: 'event',
  type: 'resolutionRequest',
  title: 'Resin tank low',
  message: 'Fill it.',
  errorCode: null,
  isError: true,
  infoUrl: null,
  confirmationMessage: null,
  isDebris: false,
  options: [Resolution.OK, Resolution.ABORT, Resolution.RETRY, Resolution.SKIP, Resolution.CANCELED],
};

const list = (changes: Partial<NormalizedNotificationEvent> = {}) => (
  <NotificationBannerList notifications={[{ ...event, ...changes }]} />
);
const press = (testID: string) => fireEvent.press(screen.getByTestId(testID));
const option = (name: string) => `notification-option-${name}`;
const wait = (ms: number) => act(async () => jest.advanceTimersByTimeAsync(ms));

// React Query delivers its notifications through a zero timeout by default, which would stand
// still under fake timers. Microtasks run without the clock being moved.
beforeAll(() => notifyManager.setScheduler(queueMicrotask));
beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  inView('one');
});
// Requests are settled while the fake clock is still in place, and inside act so that the state
// updates they cause are flushed before the next test.
afterEach(async () => {
  await act(async () => printer.asked.forEach(({ take }) => take()));
  jest.useRealTimers();
});

it('offers the answers in their order and sends a harmless one at once, and once', async () => {
  await renderInApp(list());
  expect(screen.getAllByTestId(/^notification-option-/).map(({ props }) => props.testID)).toEqual(
    ['abort', 'skip', 'ok', 'retry'].map(option),
  );

  await press(option('retry'));
  // The first press is still unanswered, so this one and the next meet disabled buttons; that is
  // why a single request is expected.
  await press(option('retry'));
  await press(option('ok'));

  expect(sent()).toEqual([{ name: 'requestResolveActiveNotification', id: 'event', resolution: Resolution.RETRY }]);
  await act(async () => printer.asked[0]!.refuse('BAD_PARAMETERS'));
  expect(screen.getByText('Failed to retry')).toBeOnTheScreen();
});

it('asks before a destructive answer, in the words of the printer where it has any', async () => {
  await renderInApp(list({ confirmationMessage: 'The print may fail.' }));
  await press(option('skip'));
  expect(screen.getByText('The print may fail.')).toBeOnTheScreen();
  await press('confirmation-cancel');
  expect(sent()).toEqual([]);

  // The same event carries the printer's warning, yet aborting shows the general text, since that
  // warning belongs to skipping.
  await press(option('abort'));
  expect(screen.getByText('This will abort the current operation and cannot be undone.')).toBeOnTheScreen();
  await press('confirmation-confirm');
  expect(sent()).toMatchObject([{ resolution: Resolution.ABORT }]);
  // Matches the tray's closing delay. The request itself went out on confirmation, as the line
  // before shows, without waiting for this.
  await wait(1500);
  expect(screen.queryByTestId('confirmation-confirm')).toBeNull();
});

it('explains an error in the language of the user, and what may follow when he ignores it', async () => {
  await i18n.changeLanguage('de');
  const { rerender } = await renderInApp(list({ errorCode: 0x0106000a, confirmationMessage: 'The print may fail.' }));
  expect(screen.getByText(de.tankOrCartridge.title)).toBeOnTheScreen();
  expect(screen.getByText(/Der Drucker meldet: „Resin tank low. Fill it.“$/)).toBeOnTheScreen();
  await press(option('skip'));
  expect(
    screen.getByText(`„The print may fail.“\n\n${de.tankOrCartridge.ifIgnored}`, { exact: false }),
  ).toBeOnTheScreen();

  // of this one, only the printer knows the title
  await rerender(list({ errorCode: 0x01d00004 }));
  expect(screen.getByText('Resin tank low')).toBeOnTheScreen();
  // The match is on the whole text, so the printer's message could still appear quoted inside a
  // longer one.
  expect(screen.queryByText('Fill it.')).toBeNull();
  await act(() => i18n.changeLanguage('en'));
  expect(screen.getByText('Fill it.')).toBeOnTheScreen();
});

// The first tray's delay ends at 1500 ms. The second question opens at 1000 ms and is checked at
// 2000 ms, so the old ending falls while the new question is open.
it('does not close a newer question with the end of the last one', async () => {
  await renderInApp(list());
  await press(option('abort'));
  await press('confirmation-confirm');
  // Without this refusal the abort would stay pending and the skip button below would be disabled.
  await act(async () => printer.asked[0]!.refuse('BAD_PARAMETERS'));
  await fireEvent.press(screen.getByTestId('popup-backdrop', { includeHiddenElements: true }));
  await wait(1000);
  await press(option('skip'));

  await wait(1000);

  expect(screen.getByTestId('confirmation-confirm')).toBeOnTheScreen();
});

it('never passes the answer to another printer with the same event', async () => {
  const { rerender } = await renderInApp(list());
  await press(option('abort'));

  // The event key is the same, but the banner's key goes from 'one:event' to 'two:event', so React
  // mounts a new banner without the open question.
  inView('two');
  await rerender(list());

  expect(screen.queryByTestId('confirmation-confirm')).toBeNull();
});

it('dismisses a warning, and has no buttons for a printer that takes no answers', async () => {
  const { rerender } = await renderInApp(list({ type: 'notification', options: [Resolution.OK] }));
  await press(option('ok'));
  expect(sent()).toMatchObject([{ name: 'requestDismissWarning', warningKey: 'event' }]);

  const skyhubHold = { kind: 'resolution', resolutionType: 'CARTRIDGE_LOW' } as const;
  // With undefined options the banner falls back to an empty list, hence no buttons, and its words
  // come from the hold and not from the event.
  await rerender(list({ key: 'hold', options: undefined, skyhubHold }));
  expect(screen.getByText('Cartridge low')).toBeOnTheScreen();
  expect(screen.getByText('Check the printer and resolve this on its touch screen.')).toBeOnTheScreen();
  expect(screen.queryAllByTestId(/^notification-option-/)).toEqual([]);
});
