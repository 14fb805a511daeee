import { MAX_MEDIA_BYTES, MediaTooLargeError } from '../lib/chunkCollector';
import { getMediaDownloadProgress } from '../lib/downloadProgress';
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
