/*
 * Feeds the printer page records in which one field at a time holds a wrong value, and expects the
 * status to stay on screen. `printerRecord` makes a sound record of a printing machine, `broken`
 * derives the damaged ones, and `readPrinters` reads them as the app would. The results go
 * straight into the query cache under a page that stays mounted, so each record also tests the
 * change from the one before.
 */
import { notifyManager } from '@tanstack/react-query';
import { NavigationContainer } from '@react-navigation/native';
import { act, screen } from '@testing-library/react-native';

import { createMachine } from '../../../localcloud/printers/machine';
import { restRecord } from '../../../localcloud/printers/restRecord';
import { printing } from '../../../localcloud/printers/scenes';
import { PrinterModelProvider } from '../../printer/model/PrinterModelProvider';
import { PRINTERS_KEY, readPrinters } from '../../skyhub/printers';
import { createTestQueryClient, renderInApp } from '../../ui/testing';
import { PrinterAppBar } from './PrinterAppBar';
import { PrinterViewPage } from './PrinterViewPage';

const SERIAL = 'BRIO-Yak';
const VALUES = [7, 'text', ['list'], { an: 'object' }, true, null];

function printerRecord(machineTypeId: string) {
  const machine = createMachine({ serial: SERIAL, alias: 'Yak', machineTypeId, model: null });
  printing(machine, 'arch', 0.3);
  return { ...restRecord(machine, 'http://cloud'), group: { id: 1, name: 'Workshop' } };
}

/** The record with each of its fields, at every depth, in turn as each of the values. */
function broken(record: object): object[] {
  // For `{ a: { b: 1 } }` this gives 12 records: six with `a` replaced, and six with `a` kept but
  // its `b` replaced.
  return Object.entries(record).flatMap(([name, held]: [string, unknown]) => {
    // `with` copies the array and keeps it an array; spreading it into braces would make it a
    // plain object.
    const replace = (value: unknown) =>
      Array.isArray(record) ? record.with(Number(name), value) : { ...record, [name]: value };
    const within = typeof held === 'object' && held !== null ? broken(held).map(replace) : [];
    return [...VALUES.map(replace), ...within];
  });
}

// The default scheduler uses a timer, which would stand still under the fake timers.
beforeAll(() => notifyManager.setScheduler(queueMicrotask));
beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test.each([
  ['a printer known by its record alone', 'BRIO-1-0'],
  ['one that tells of itself', 'CIEL-1-0'],
])('%s is drawn whatever one of its fields holds, and stays in the list', async (_name, machineTypeId) => {
  const record = printerRecord(machineTypeId);
  const queryClient = createTestQueryClient();
  // Keeps the query from fetching, so that the cache holds just what the test puts there.
  queryClient.setQueryDefaults(PRINTERS_KEY, { enabled: false });
  queryClient.setQueryData(PRINTERS_KEY, readPrinters([record]));
  await renderInApp(
    <PrinterModelProvider serial={SERIAL}>
      <PrinterAppBar onAccountPress={jest.fn()} onPrinterNamePress={jest.fn()} />
      <PrinterViewPage serial={SERIAL} onScreen insets={{ top: 0, bottom: 0 }} />
    </PrinterModelProvider>,
    { queryClient, wrapper: NavigationContainer },
  );

  // Keyed by what was read, so that records with the same reading are drawn once, represented by
  // the last of them.
  const records = new Map(broken(record).map((sent) => [JSON.stringify(readPrinters([sent]) ?? []), sent]));
  expect(records.size).toBeGreaterThan(50);
  for (const [read, sent] of records) {
    await act(async () => queryClient.setQueryData(PRINTERS_KEY, JSON.parse(read)));
    expect(screen.getByTestId('printer-status')).toBeOnTheScreen();
    const { serial } = sent as { serial: unknown };
    // The reader may drop a printer only for a serial that is not a string; damage elsewhere must
    // leave it in the list.
    expect(read === '[]').toBe(typeof serial !== 'string');
  }
});
