/*
 * Runs capturePhotoOnDemand against a pretended service on a fake clock, so that 130 seconds of
 * polling pass at once. Each test sets in `photo` when the request ends, how long a reply takes
 * and what the end brings. The service logs its calls in `asked`, and capture() hands back either
 * the photo's address or the error.
 */
import { HttpError } from '../lib/http';
import { sleep } from '../lib/sleep';
import { type RestRequest, sendRest } from '../session/restClient';
import { capturePhotoOnDemand, PHOTO_TIMEOUT_MS, photoOnDemandFailReason, type PhotoRequest } from './photosOnDemand';

jest.mock('../session/restClient');

const PHOTO = 'https://photos/1';

/** The service: a photo is there after a while, and each reply takes its time. */
let photo: { afterMs: number; replyMs: number; end: Partial<PhotoRequest> };
let startedAt: number;
let asked: { at: number; call: string }[];

async function service({ url, method = 'GET', signal }: RestRequest) {
  asked.push({ at: Date.now() - startedAt, call: `${method} ${url}` });
  // An aborted wait turns into a cancelled HttpError, so the AbortError expected in the last test
  // has to be made by capturePhotoOnDemand.
  await sleep(photo.replyMs, signal).catch(() => {
    throw new HttpError({ url }, { code: 'cancelled' });
  });
  // Judged when the reply leaves, not when the call comes in: a call at 7000 with a 50 ms reply is
  // measured at 7050.
  const isOver = Date.now() - startedAt >= photo.afterMs;
  // Before the end, false is spread, which adds nothing, and the request stays pending.
  const data = { guid: 'a/b', status: 'PENDING', photo: null, error: null, ...(isOver && photo.end) };
  return { status: 200, headers: new Headers(), data };
}

beforeEach(() => {
  jest.useFakeTimers();
  // Read after the fake timers are in place, since the logged times are counted from this clock.
  startedAt = Date.now();
  asked = [];
  photo = { afterMs: 0, replyMs: 50, end: { status: 'SUCCEEDED', photo: PHOTO } };
  jest.mocked(sendRest).mockImplementation(service);
});
afterEach(() => jest.useRealTimers());

/** What became of the capture, once all its time has passed. */
async function capture(signal?: AbortSignal) {
  // The catch is attached before the clock moves; otherwise a failure on the way would be an
  // unhandled rejection.
  const result = capturePhotoOnDemand('CIEL 1', signal).catch((error: unknown) => error);
  await jest.advanceTimersByTimeAsync(PHOTO_TIMEOUT_MS);
  return result;
}

it('takes the photo that the first reply brings', async () => {
  expect(await capture()).toBe(PHOTO);
  expect(asked).toEqual([{ at: 0, call: 'POST /skyhub/v1/my/printers/CIEL%201/photoondemand/' }]);
});

it('asks often at first, then once a second', async () => {
  photo.afterMs = 7000;
  expect(await capture()).toBe(PHOTO);
  // The blank in the serial and the slash in the guid are escaped, so each remains one segment of
  // the path.
  expect(asked[1]).toEqual({ at: 250, call: 'GET /skyhub/v1/my/printers/CIEL%201/photoondemand/a%2Fb/' });
  // The pause goes by when the last call was sent: the one at 4750 is still below 5000 and waits
  // 250 ms, the one at 5000 waits 1000.
  expect(asked.map(({ at }) => at).slice(-4)).toEqual([4750, 5000, 6000, 7000]);
});

// The first reply comes at 2000, long after the 250 ms pause has run out, so the next call follows
// without a wait.
it('asks at once after a slow reply', async () => {
  photo = { ...photo, afterMs: 3000, replyMs: 2000 };
  expect(await capture()).toBe(PHOTO);
  expect(asked.map(({ at }) => at)).toEqual([0, 2000]);
});

// Without an error code the message ends with the status, and the reason falls back to
// "capture_failed".
it.each([
  [{ status: 'FAILED', error: 'CAMERA_DISABLED' }, 'CAMERA_DISABLED', 'CAMERA_DISABLED'],
  [{ status: 'SUCCEEDED' }, 'SUCCEEDED', 'capture_failed'],
])('fails when the request ends without a photo: %j', async (end, told, reason) => {
  photo.end = end;
  const error = await capture();
  expect(String(error)).toMatch(new RegExp(`${told}$`));
  expect(photoOnDemandFailReason(error)).toBe(reason);
});

it('gives up after its time, also in the middle of a call', async () => {
  // The very first call would take 260 seconds, so the time limit of 130 strikes while it is open.
  photo = { ...photo, afterMs: Infinity, replyMs: PHOTO_TIMEOUT_MS * 2 };
  expect(photoOnDemandFailReason(await capture())).toBe('TIMEOUT');
});

it('ends at once with its caller, and asks no more', async () => {
  photo.afterMs = Infinity;
  const caller = new AbortController();
  // At 1100 the call of 1000 has been answered and the next is due at 1250, so the abort hits the
  // pause between them.
  setTimeout(() => caller.abort(), 1100);
  const error = await capture(caller.signal);
  expect(error).toMatchObject({ name: 'AbortError' });
  expect(photoOnDemandFailReason(error)).toBeNull();
  // capture() lets the rest of the 130 seconds pass, so a later call would show up here.
  expect(asked.at(-1)?.at).toBe(1000);
  expect(jest.getTimerCount()).toBe(0);
});
