import { MAX_MEDIA_BYTES, MediaTooLargeError } from '../lib/chunkCollector';
import { getMediaDownloadProgress, reportMediaDownloadProgress } from '../lib/downloadProgress';
import { RetryOptions } from '../lib/retry';
import { File } from '../platform/files';
import { AssetTruncatedError } from '../realtime/assets/assetErrors';
import { clearAssetCache, getUsageBytes } from './assetCache';
import { cacheIdentity, remoteMediaId } from './cacheIdentity';
import { fetchCachedMedia } from './fetchCachedMedia';
import { NoMediaError } from './mediaFailures';

const PIXELS = '\x89PNG\0';
const PICTURE = 'https://media.test/prints/7/thumb.PNG?size=2&X-Amz-Signature=';

/** The web as the app sees it: it answers one request after another, and counts them. */
let answers: (() => Response | Promise<Response>)[];
const fetchMock = jest.spyOn(globalThis, 'fetch');

const ok = (text: string, headers?: Record<string, string>) => () => new Response(text, { headers });
const refuse = (status: number) => () => new Response('', { status });

beforeEach(async () => {
  await clearAssetCache();
  answers = [];
  fetchMock.mockReset().mockImplementation(async () => answers.shift()!());
  jest.spyOn(RetryOptions.prototype, 'delay').mockReturnValue(0);
});

it('downloads an address once, however often it is signed anew', async () => {
  answers = [ok(PIXELS)];
  const [first, second] = await Promise.all([fetchCachedMedia(`${PICTURE}a`), fetchCachedMedia(`${PICTURE}b`)]);
  expect(new File(first).textSync()).toBe(PIXELS);
  expect(second).toBe(first);
  expect(await fetchCachedMedia(`${PICTURE}c`)).toBe(first);
  expect(fetchMock.mock.calls).toEqual([[`${PICTURE}a`, expect.anything()]]);
});

it.each([
  ['https://a.test/x.png?b=2&a=1&EXPIRES=9&X-Amz-Date=1#top', 'https://a.test/x.png?a=1&b=2'],
  ['https://a.test/x.png?Signature=s', 'https://a.test/x.png'],
  ['not a url?Signature=s', 'not a url'],
])('identifies %s', (url, identity) => expect(cacheIdentity(url)).toBe(identity));

it.each([
  ['abc', 'img_375fut', 'img'],
  ['https://a.test/x.JPeG?y=z.png', expect.any(String), 'jpeg'],
  ['https://a.test/x.toolong', expect.any(String), 'img'],
])('names the file of %s', (url, key, extension) => expect(remoteMediaId(url)).toMatchObject({ key, extension }));

it.each([
  ['a shorter body than announced', ok('pic', { 'content-length': '7' }), AssetTruncatedError],
  ['more than a medium may have', ok('pic', { 'content-length': String(MAX_MEDIA_BYTES + 1) }), MediaTooLargeError],
  ['an empty reply', ok(''), NoMediaError],
  ["the page of a hotel's network", ok('\n<!doctype html><title>Welcome</title>'), NoMediaError],
  ["a service's word", ok('{"detail":"Busy"}'), NoMediaError],
  ['a refusal', refuse(403), expect.objectContaining({ name: 'MediaFetchError', status: 403 })],
])('keeps nothing of %s', async (_case, answer, error) => {
  answers = [answer];
  const attempt = fetchCachedMedia(`${PICTURE}secret`);
  if (typeof error === 'function') await expect(attempt).rejects.toBeInstanceOf(error);
  else await expect(attempt).rejects.toEqual(error);
  await expect(attempt).rejects.not.toThrow('secret');
  expect(await getUsageBytes()).toBe(0);
  expect(getMediaDownloadProgress(remoteMediaId(PICTURE).key)).toBeNull();
});

it('tries again after a failure that can pass, and only then', async () => {
  answers = [refuse(503), refuse(404), () => Promise.reject(new TypeError('no network')), ok(PIXELS)];
  await expect(fetchCachedMedia(PICTURE, { retry: true })).resolves.toBeTruthy();
  expect(fetchMock).toHaveBeenCalledTimes(4);

  answers = [refuse(403), ok(PIXELS)];
  await expect(fetchCachedMedia('https://media.test/other', { retry: true })).rejects.toMatchObject({ status: 403 });
});

describe('with a download under way', () => {
  /** Answers when told to, unless the request is aborted first. */
  function holdAnswer() {
    let answer!: (response: Response) => void;
    let begin!: () => void;
    const begun = new Promise<void>((resolve) => (begin = resolve));
    fetchMock.mockImplementationOnce((_url, init) => {
      begin();
      return new Promise((resolve, reject) => {
        answer = resolve;
        init?.signal?.addEventListener('abort', () => reject(init.signal?.reason));
      });
    });
    return { begun, answer: (text: string) => answer(new Response(text)) };
  }

  it('stores nothing that was asked for before a sign-out, and lets the next user have his own', async () => {
    const before = holdAnswer();
    const old = fetchCachedMedia(PICTURE);
    await before.begun;
    await clearAssetCache();

    answers = [ok('\0new')];
    const next = await fetchCachedMedia(PICTURE);
    before.answer('\0old');
    await expect(old).rejects.toMatchObject({ name: 'CacheClearedError' });
    expect(new File(next).textSync()).toBe('\0new');
    expect(await getUsageBytes()).toBe(4);
  });

  it('serves the second screen although the first one has gone away', async () => {
    const gone = new AbortController();
    const { begun } = holdAnswer();
    answers = [ok(PIXELS)];
    const first = fetchCachedMedia(PICTURE, { signal: gone.signal });
    const others = [fetchCachedMedia(PICTURE), fetchCachedMedia(PICTURE)];
    await begun;
    gone.abort();
    await expect(first).rejects.toMatchObject({ name: 'AbortError' });
    expect(new Set(await Promise.all(others)).size).toBe(1);
    expect(fetchMock).toHaveBeenCalledTimes(2);
  });

  it("fetches a file to save itself when the screen's download of it failed", async () => {
    answers = [refuse(500), ok(PIXELS)];
    const shown = fetchCachedMedia(PICTURE);
    const saved = fetchCachedMedia(PICTURE, { bypassInflight: true });
    await expect(shown).rejects.toMatchObject({ status: 500 });
    await expect(saved).resolves.toBeTruthy();
  });
});

describe('from a service that falls silent', () => {
  beforeEach(() => jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask'] }));
  afterEach(() => jest.useRealTimers());
  const pass = (ms: number) => jest.advanceTimersByTimeAsync(ms);

  /**
   * Sends the first part of a film, or not even that, and the next ones when it is told to. The stream `ends` with its
   * request.
   */
  function serve(begin: string | null, ends = true) {
    const requests: { signal: AbortSignal; cancel: jest.Mock }[] = [];
    let send!: (part?: string) => void;
    fetchMock.mockImplementation(async (_url, init) => {
      const signal = init!.signal!;
      const part = () =>
        new Promise<object>((resolve, reject) => {
          send = (text) => resolve({ done: text === undefined, value: text && Buffer.from(text, 'latin1') });
          if (ends) signal.addEventListener('abort', () => reject(signal.reason));
        });
      const cancel = jest.fn(async () => {});
      requests.push({ signal, cancel });
      if (begin === null) await part();
      const read = jest.fn(part).mockResolvedValueOnce({ done: false, value: Buffer.from(begin!, 'latin1') });
      return { ok: true, headers: new Headers(), body: { getReader: () => ({ read, cancel }) } } as unknown as Response;
    });
    return { requests, send: (part?: string) => send(part) };
  }
  const isSettled = async (promise: Promise<unknown>) => {
    const settled = jest.fn();
    promise.then(settled, settled);
    await pass(0);
    return settled.mock.calls.length > 0;
  };

  it.each([
    ['before its answer', null, true],
    ['in the middle', PIXELS, true],
    ['with a stream that outlives its request', PIXELS, false],
  ])('%s, ends after 30 s without a byte, and a file to save after one more try', async (_case, begin, ends) => {
    const { requests } = serve(begin, ends);
    const shown = fetchCachedMedia(PICTURE);
    await pass(0);
    const saved = fetchCachedMedia(PICTURE, { retry: true, bypassInflight: true });
    saved.catch(() => {});
    await pass(29_000);
    reportMediaDownloadProgress(remoteMediaId(PICTURE).key, 99, null); // of another download
    expect(await isSettled(shown)).toBe(false);
    await pass(1000);
    await expect(shown).rejects.toMatchObject({ name: 'AssetReadStalledError' });
    await pass(29_000);
    expect(await isSettled(saved)).toBe(false);
    await pass(1000);
    await expect(saved).rejects.toMatchObject({ name: 'AssetReadStalledError' });
    await pass(600_000);
    expect(requests.map(({ signal }) => signal.aborted)).toEqual([true, true]);
    for (const { cancel } of requests) expect(cancel).toHaveBeenCalledTimes(begin !== null && ends ? 1 : 0);
    expect(getMediaDownloadProgress(remoteMediaId(PICTURE).key)).toBeNull();
  });

  it('takes as long as bytes come, also when the phone has looked at other apps meanwhile', async () => {
    const { requests, send } = serve(PIXELS);
    const film = fetchCachedMedia(PICTURE, { retry: true });
    await pass(0);
    for (let sent = 0; sent < 5; sent += 1) {
      await pass(29_000);
      send('more');
      await pass(0);
    }
    jest.runOnlyPendingTimers(); // they have rested, and run before what has come is read
    send('last');
    await pass(14_000);
    send();
    await pass(0);
    expect(new File(await film).size).toBe(PIXELS.length + 6 * 4);
    expect(requests).toHaveLength(1);
  });

  it('a file to save is not asked for again and again when each refusal is long in coming', async () => {
    fetchMock.mockImplementation(
      () => new Promise((resolve) => setTimeout(() => resolve(new Response('', { status: 504 })), 25_000)),
    );
    const saved = fetchCachedMedia(PICTURE, { retry: true });
    const isRefused = expect(saved).rejects.toMatchObject({ status: 504 });
    await pass(600_000);
    await isRefused;
    expect(fetchMock).toHaveBeenCalledTimes(2);
  });
});
