/*
 * Renders the hero inside a real printer model and checks what a reader sees: progress and end
 * time, the age of old figures, the picture's loading and error states, and expanding. The
 * realtime link and the picture hook are replaced by plain mutable objects, so a test changes
 * those objects and then rerenders to have the change read. Printer reports go in through the data
 * store instead, whose update runs inside act.
 */
import { notifyManager } from '@tanstack/react-query';
import { act, fireEvent, screen } from '@testing-library/react-native';
import { useState } from 'react';

import { makeJob, makePrinter, makePrintingStatus, makeQueueItem, makeStatus } from '../../../printer/model/makers';
import { PrinterModelProvider } from '../../../printer/model/PrinterModelProvider';
import { PRINTERS_KEY } from '../../../skyhub/printers';
import { createNatsDataStore, type NatsDataState } from '../../../realtime/broadcasts/dataStore';
import { createTestQueryClient, renderInApp } from '../../../ui/testing';
import { PrinterHero } from './PrinterHero';

const MINUTE_MS = 60_000;
const HOUR_MS = 60 * MINUTE_MS;

/**
 * The factories of jest.mock are hoisted above the imports and may refer to outer variables whose
 * names begin with mock. They read this object inside the returned functions, so the store that
 * beforeEach puts in is the one the page gets.
 */
const mockLink = { natsSerial: 'cloudyotter', isConnected: true, dataStore: createNatsDataStore() };
const mockPicture = { uri: null as string | null, isLoading: false, isError: false };

jest.mock('../../../realtime/PrinterNatsProvider', () => ({
  usePrinterRealtime: () => mockLink,
  useNatsDataStore: () => mockLink.dataStore,
}));
jest.mock('../../../media/useNatsAsset', () => ({ useStagedNatsAsset: () => mockPicture }));

/**
 * Keeps the expanded flag as the real page would, so that the hero's own requests to collapse take
 * effect and survive a rerender.
 */
function Page({ onScreen = true }: { onScreen?: boolean }) {
  const [isExpanded, setExpanded] = useState(false);
  return (
    <PrinterModelProvider serial="CloudyOtter">
      <PrinterHero
        serial="CloudyOtter"
        onScreen={onScreen}
        expanded={isExpanded}
        onExpandedChange={setExpanded}
        suggestion={null}
        awaitsSuggestion={false}
      />
    </PrinterModelProvider>
  );
}

async function show() {
  const queryClient = createTestQueryClient();
  queryClient.setQueryData(PRINTERS_KEY, [makePrinter()]);
  return renderInApp(<Page />, { queryClient });
}

/**
 * Stamps each report with the faked clock, so advancing the timers later makes the report older by
 * exactly that much.
 */
const hear = (data: Partial<NatsDataState>) =>
  act(() => mockLink.dataStore.setState({ ...data, statusUpdatedAt: new Date() }));

/**
 * The layer counts from zero: 99 here is expected on the screen as 100/200.
 */
const layerState = (layer: number) => ({ case: 'currentlyPrintingLayer' as const, value: layer });
const halfDone = makePrintingStatus({
  printTimeElapsedMs: HOUR_MS,
  printTimeRemainingMs: HOUR_MS,
  currentlyPrintingLayerState: layerState(99),
});

// The query library hands out its notifications through a zero timeout by default, which faked
// timers would hold back; a microtask still runs.
beforeAll(() => notifyManager.setScheduler(queueMicrotask));
beforeEach(() => {
  // Months count from zero, so this is 12 May, 2:30 PM local time. With an hour left, the end is
  // expected at 03:30 PM.
  jest.useFakeTimers({ now: new Date(2026, 4, 12, 14, 30) });
  mockLink.isConnected = true;
  mockLink.dataStore = createNatsDataStore();
  Object.assign(mockPicture, { uri: null, isLoading: false, isError: false });
});
afterEach(() => jest.useRealTimers());

test('shows how far the running print is and when it will be done', async () => {
  await show();
  await hear({ status: halfDone, jobs: [makeJob()] });
  expect(screen.getByTestId('hero-layers')).toHaveTextContent('100/200');
  expect(screen.getByTestId('hero-progress')).toHaveAccessibilityValue({ now: 50 });
  expect(screen.getByText('1')).toBeOnTheScreen();
  expect(screen.getByText('03:30 PM')).toBeOnTheScreen();
  expect(screen.queryByTestId('hero-age')).toBeNull();
});

test('tells the age of the figures when the link is down, and does not put off the end meanwhile', async () => {
  const { rerender } = await show();
  await hear({ status: halfDone, jobs: [makeJob()] });
  mockLink.isConnected = false;
  // Of the 60 minutes left 50 remain, while the end stays at 03:30 PM: time goes on although no
  // report comes.
  await act(() => jest.advanceTimersByTime(10 * MINUTE_MS));
  await rerender(<Page />);
  expect(screen.getByTestId('hero-age')).toHaveTextContent(/Last updated 10m ago$/);
  expect(screen.getByText('50')).toBeOnTheScreen();
  expect(screen.getByText('03:30 PM')).toBeOnTheScreen();
});

test('says that the picture could not be loaded', async () => {
  mockPicture.isLoading = true;
  const { rerender } = await show();
  await hear({ status: halfDone, jobs: [makeJob()] });
  expect(screen.getByTestId('hero-loader')).toBeOnTheScreen();
  Object.assign(mockPicture, { isLoading: false, isError: true });
  await rerender(<Page />);
  expect(screen.queryByTestId('hero-loader')).toBeNull();
  expect(screen.getByText("Couldn't load")).toBeOnTheScreen();
});

test('grows and shrinks again, also when its screen is left', async () => {
  const { rerender } = await show();
  await hear({ status: makeStatus(), jobs: [makeJob()], printQueue: [makeQueueItem()] });
  await fireEvent.press(screen.getByTestId('hero-expand'));
  await fireEvent.press(screen.getByTestId('hero-minimize'));
  expect(screen.queryByTestId('hero-minimize')).toBeNull();

  await fireEvent.press(screen.getByTestId('hero-picture'));
  // Leaves while expanded. Coming back must not open the card again, so the owner's flag has to be
  // cleared in between.
  await rerender(<Page onScreen={false} />);
  await rerender(<Page />);
  expect(screen.queryByTestId('hero-minimize')).toBeNull();
});
