/*
 * Covers the screen while no printer model is there, which is the case for a link that opens it
 * early: waiting, no printer, and a failed load with another try.
 */
import { fireEvent, screen } from '@testing-library/react-native';

import { CurrentPrinterContext, type CurrentPrinterValue } from '../../printer/choice/CurrentPrinter';
import { renderInApp } from '../../ui/testing';
import { TimelapsesScreen } from './TimelapsesScreen';

jest.mock('../../ui/useGoBack', () => ({ useGoBack: () => () => {} }));

/**
 * Shared by the tests. Only the last one presses retry, so it can expect exactly one call.
 */
const refetch = jest.fn();

/**
 * Leaves `currentPrinter` undefined, so the flags alone decide between waiting and telling. The
 * cast allows a context with just the fields that the screen reads.
 */
const openWithoutPrinter = (known: Partial<CurrentPrinterValue>) =>
  renderInApp(
    <CurrentPrinterContext value={{ isLoading: false, storageLoading: false, error: null, refetch, ...known } as never}>
      <TimelapsesScreen />
    </CurrentPrinterContext>,
  );

test('opened by a link, waits for the printers', async () => {
  await openWithoutPrinter({ isLoading: true });
  expect(screen.getByTestId('loading-overlay')).toBeOnTheScreen();
});

test('does not wait for a printer that the user does not have', async () => {
  await openWithoutPrinter({});
  expect(screen.getByText('No printers found')).toBeOnTheScreen();
});

test('lets the user try again when the printers cannot be loaded', async () => {
  await openWithoutPrinter({ error: new Error('offline') });
  await fireEvent.press(screen.getByTestId('timelapses-retry'));
  expect(refetch).toHaveBeenCalledTimes(1);
});
