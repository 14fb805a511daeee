/*
 * Tests what `useRealtimeScreenLoad` reports in the 'screen_loaded' event, and how
 * `restPrinterLoadContext` describes a printer from a list. `measure` sets the mocked link,
 * renders the hook, leaves the screen and reads the event back from the stats, which are cleared
 * before each test.
 */
import { renderHook } from '@testing-library/react-native';

import type { PrinterLink } from '../realtime/commands/usePrinterLink';
import { beginRequest } from '../telemetry/requestLog';
import { clearStats, getAnalyticsStats } from '../telemetry/stats';
import { restPrinterLoadContext } from './printerLoadContext';
import { type RealtimeScreenLoadOptions, useRealtimeScreenLoad } from './useRealtimeScreenLoad';

type Link = Pick<PrinterLink, 'natsSerial' | 'isConnected' | 'hasConnectionError' | 'hasDegradedFunctionality'>;

const HEALTHY: Link = {
  natsSerial: 'ciel_heron',
  isConnected: true,
  hasConnectionError: false,
  hasDegradedFunctionality: false,
};

/**
 * Jest hoists the mock factories above the imports and lets them use an outer variable only if its
 * name begins with `mock`. The link is read when the hook calls the mock, so `measure` can set it
 * per case.
 */
let mockLink: Link | null;
jest.mock('../realtime/commands/usePrinterLink', () => ({ usePrinterLink: () => mockLink }));
// The empty version makes the hook report null for the firmware unless the context supplies one.
jest.mock('../realtime/broadcasts/useNatsData', () => ({
  useNatsDeviceInfo: () => ({ machineTypeId: 'CIEL-1-0' }),
  useNatsFirmwareInfo: () => ({ version: '' }),
}));

/** What the load sends when the screen is left after its first render. */
async function measure(link: Link | null, options: Partial<RealtimeScreenLoadOptions> = {}) {
  mockLink = link;
  const { unmount } = await renderHook(() =>
    useRealtimeScreenLoad('printer', {
      active: true,
      serial: 'CIEL-Heron',
      // Keeps the load unfinished, so that it is the unmount that ends it.
      ready: () => false,
      media: 'hero_media',
      cachedContent: false,
      ...options,
    }),
  );
  await unmount();
  return getAnalyticsStats().find(({ name }) => name === 'screen_loaded')?.lastProperties;
}

beforeEach(() => {
  jest.useFakeTimers();
  clearStats();
});

afterEach(() => jest.useRealTimers());

// The first three links each replace the screen's own 'not_found', which comes through only with a
// healthy link. The second row sets both faults, so it also proves that a connection error
// outranks degraded service. Without a link the serial is the screen's.
it.each([
  ['no_realtime', null, 'CIEL-Heron'],
  ['connection_error', { ...HEALTHY, hasConnectionError: true, hasDegradedFunctionality: true }, 'ciel_heron'],
  ['degraded', { ...HEALTHY, hasDegradedFunctionality: true }, 'ciel_heron'],
  ['not_found', HEALTHY, 'ciel_heron'],
])('fails as %s before the reason of the screen itself counts', async (failReason, link, serial) => {
  expect(await measure(link, { failReason: 'not_found' })).toMatchObject({
    outcome: 'failed',
    fail_reason: failReason,
    serial,
  });
});

it('tells the screen of a healthy link, and counts what that printer sent', async () => {
  // Only the broadcast of the link's own serial counts: 1 request and 7 bytes, not 2 and 107.
  beginRequest('broadcast', 'statusUpdated', 'ciel_heron')({ ok: true, bytes: 7 });
  beginRequest('broadcast', 'statusUpdated', 'other')({ ok: true, bytes: 100 });
  const ready = jest.fn(() => false);
  // The null type gives way to the device's 'CIEL-1-0', reported as 'CIEL-1', while the given
  // version stands.
  const context = { printerType: null, firmwareVersion: '1.2.3' };

  expect(await measure(HEALTHY, { ready, context })).toMatchObject({
    printer_type: 'CIEL-1',
    firmware_version: '1.2.3',
    broadcasts_requests: 1,
    broadcasts_bytes: 7,
    hero_media_requests: 0,
  });
  expect(ready).toHaveBeenLastCalledWith(true);
  await measure({ ...HEALTHY, isConnected: false }, { ready });
  expect(ready).toHaveBeenLastCalledWith(false);
});

// An empty serial yields nothing but a null serial. An unlisted one is kept, with the type and the
// firmware null.
it('knows a printer of the printers list, as far as it is there', () => {
  const printers = [{ serial: 'A', machine_type_id: 'CIEL-1-0', firmware_version: '' }];
  expect(restPrinterLoadContext('', printers)).toEqual({ serial: null });
  expect(restPrinterLoadContext('A', printers)).toEqual({ serial: 'A', printerType: 'CIEL-1', firmwareVersion: null });
  expect(restPrinterLoadContext('B', printers)).toEqual({ serial: 'B', printerType: null, firmwareVersion: null });
});
