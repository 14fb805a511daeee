import { act, renderHook, waitFor } from '@testing-library/react-native';

import { File, Paths } from '../platform/files';
import { AssetMissingError } from '../realtime/assets/assetErrors';
import type { TakenPhoto } from '../realtime/commands/takePhoto';
import { usePrinterLink, type PrinterLink } from '../realtime/commands/usePrinterLink';
import { trackEvent } from '../telemetry/analytics';
import { reportUserFacingFailure } from '../telemetry/failureReport';
import { downloadErrorStatus, snapshotFileName, writeSnapshot } from './snapshotFiles';
import { useTakePhoto } from './useTakePhoto';

jest.mock('../realtime/commands/usePrinterLink');
jest.mock('../telemetry/analytics', () => ({
  ...jest.requireActual<object>('../telemetry/analytics'),
  trackEvent: jest.fn(),
}));
jest.mock('../telemetry/failureReport');

interface Request {
  signal?: AbortSignal;
  finish: (photo: TakenPhoto) => void;
  fail: (error: Error) => void;
}

/** Each photo that the printer was asked for, to be finished in any order. */
let requests: Request[];

const PHOTO = { image: { bucket: 'media', name: 'photo' }, capturedAt: new Date(5000) } as TakenPhoto;
/**
 * Counts the files that are really in the cache folder, so a photo that nobody deleted shows up.
 */
const photoFiles = () => Paths.cache.list().filter((file) => file.uri.endsWith('.jpg'));
/**
 * Keeps only name and cause; an event without a cause gives undefined.
 */
const tracked = () => jest.mocked(trackEvent).mock.calls.map(([name, properties]) => [name, properties?.cause]);

beforeEach(() => {
  requests = [];
  jest.clearAllMocks();
  const printer = {
    natsSerial: 'ab_12',
    // An abort does not settle this promise. That allows a photo to arrive after its request was
    // given up.
    takePhoto: ({ signal }) =>
      new Promise((finish, fail) => {
        requests.push({ signal, finish, fail });
      }),
    // The number is read at the moment of the fetch, so the content tells how many requests had
    // been made: "photo 2" after the second.
    fetchAssetBytes: async () => new TextEncoder().encode(`photo ${requests.length}`),
  } satisfies Partial<PrinterLink>;
  // Set before each test because `clearAllMocks` keeps return values, and the null link of one
  // test would otherwise stay for the next.
  jest.mocked(usePrinterLink).mockReturnValue(printer as Partial<PrinterLink> as PrinterLink);
});

it('keeps one photo at most, and none once its screen has gone', async () => {
  const { result, unmount } = await renderHook(() => useTakePhoto('build_platform', 'Lab'));
  await act(async () => result.current.take());
  await act(async () => result.current.take());
  expect(requests[0]?.signal?.aborted).toBe(true);
  // The first photo comes after the second was asked for. It must not end the capture that is
  // still running.
  await act(async () => requests[0]?.finish(PHOTO));
  expect(result.current.phase).toBe('capturing');

  await act(async () => requests[1]?.finish(PHOTO));
  expect(result.current).toMatchObject({ phase: 'ready', capturedAt: new Date(5000) });
  expect(new File(result.current.uri!).textSync()).toBe('photo 2');
  expect(photoFiles()).toHaveLength(1);

  // Starting the third capture already removes the second photo's file, before a new one is there.
  await act(async () => result.current.take());
  expect(photoFiles()).toHaveLength(0);
  await unmount();
  // A photo that arrives after the unmount must leave no file behind.
  await act(async () => requests[2]?.finish(PHOTO));
  expect(photoFiles()).toHaveLength(0);
  // Requests that were replaced or left count neither as failed nor as worth a report.
  expect(tracked().filter(([name]) => name === 'Printer Photo Failed')).toEqual([]);
  expect(reportUserFacingFailure).not.toHaveBeenCalled();
});

it('fails when the printer has no photo, and reports that once', async () => {
  const { result } = await renderHook(() => useTakePhoto('mid_print', 'Lab'));
  await act(async () => result.current.take());
  await act(async () => requests[0]?.fail(new AssetMissingError('no photo')));
  expect(result.current.phase).toBe('failed');
  expect(tracked()).toEqual([
    ['Printer Photo Requested', undefined],
    ['Printer Photo Failed', 'expired'],
  ]);
  expect(reportUserFacingFailure).toHaveBeenCalledTimes(1);
});

it('fails at once for a printer without a realtime link', async () => {
  // Replaces the printer from `beforeEach`, so no request is made and the failure has to come from
  // the missing link.
  jest.mocked(usePrinterLink).mockReturnValue(null);
  const { result } = await renderHook(() => useTakePhoto('build_platform', 'Lab'));
  await act(async () => result.current.take());
  await waitFor(() => expect(result.current.phase).toBe('failed'));
  expect(reportUserFacingFailure).toHaveBeenCalledWith(expect.objectContaining({ cause: 'offline' }));
});

// Runs of other characters become one dash, and a name made only of them drops out with its
// separator. The last two rows meet the limit of 60. In the first of them, 59 letters, a dash and
// "b" are cut after the dash, which then stands beside the separator. In the other, the cut splits
// a character of two code units, and the half that is left is removed.
it.each([
  ['Lab printer #2', 'Lab-printer-2-snapshot-2024-03-05-09-07-02.jpg'],
  ['!?/', 'snapshot-2024-03-05-09-07-02.jpg'],
  ['../Küche 台所', '..-Küche-台所-snapshot-2024-03-05-09-07-02.jpg'],
  [`${'a'.repeat(59)} b`, `${'a'.repeat(59)}--snapshot-2024-03-05-09-07-02.jpg`],
  [`${'a'.repeat(59)}𠮷`, `${'a'.repeat(59)}-snapshot-2024-03-05-09-07-02.jpg`],
])('names the photo of "%s"', (printerName, fileName) => {
  // Months count from zero, so 2 gives "03".
  expect(snapshotFileName(printerName, new Date(2024, 2, 5, 9, 7, 2))).toBe(fileName);
});

// The printer name is the same in both rows, so the extension can come only from the first bytes.
it.each([
  [[0xff, 0xd8, 0xff], 'jpg'],
  [[0x89, 0x50, 0x4e, 0x47], 'png'],
])('names a photo that begins with %j a %s', (start, extension) => {
  expect(writeSnapshot(Uint8Array.from(start), 'Lab')).toMatch(new RegExp(`\\.${extension}$`));
});

// The colon before the number is optional, and a message without a status gives null, not zero.
it.each([
  ['Unable to download: response has status: 404', 404],
  ['response has status 503', 503],
  ['timeout', null],
])('reads the status of "%s"', (message, status) => expect(downloadErrorStatus(message)).toBe(status));
