import { errorChain } from './errorChain';
import { sendHttp } from './http';

const JSON_TYPE = { 'content-type': 'Application/JSON; charset=utf-8' };
const TOKENS = JSON.stringify({ access: 'eyJh"\\é台', lives: [3.5e-7, true, null, {}], refresh: 'eyJi' });

const fetchMock = jest.spyOn(globalThis, 'fetch');
const answer = (text: string | null, init?: ResponseInit) =>
  fetchMock.mockImplementationOnce(async () => new Response(text, init));
const send = () => sendHttp({ url: 'https://service.test/' });

describe('a body that was cut off, which a phone gives like a whole one', () => {
  it.each([TOKENS, '"eyJh\\u00e9"', 'false', '-1e+7'])('is no answer of the service: %s', async (whole) => {
    for (let length = 1; length < whole.length; length += 1) {
      const text = whole.slice(0, length);
      if (text === '-1') continue; // a whole number, too
      answer(text, { status: length % 2 ? 200 : 401, headers: JSON_TYPE });
      const error: unknown = await send().catch((failure: unknown) => failure);
      expect(error).toMatchObject({ code: 'network', status: undefined, data: undefined });
      expect(String(errorChain(error))).not.toContain('eyJ');
    }
    answer(whole, { headers: JSON_TYPE });
    await expect(send()).resolves.toMatchObject({ data: JSON.parse(whole) });
  });

  it.each([
    ['shorter than announced', 'Grü', { 'content-length': '7' }],
    ['gone after its head', '', { 'content-length': '7' }],
    ['a shorter number', '12', { ...JSON_TYPE, 'content-length': '3' }],
  ])('is a fault of the network: %s', async (_case, text, headers) => {
    answer(text, { headers, status: 401 });
    await expect(send()).rejects.toMatchObject({ code: 'network', status: undefined });
  });

  it.each(['timeout', 'cancelled'])('is none when it was given up: %s', async (code) => {
    const caller = new AbortController();
    fetchMock.mockImplementationOnce(async (_url, init) => {
      const isGivenUp = new Promise((resolve) => init!.signal!.addEventListener('abort', resolve));
      if (code === 'cancelled') setImmediate(() => caller.abort());
      return Object.assign(new Response(), { text: () => isGivenUp.then(() => '{"access":"eyJh"}') });
    });
    const sent = sendHttp({ url: '/', signal: caller.signal, timeoutMs: code === 'timeout' ? 1 : undefined });
    await expect(sent).rejects.toMatchObject({ code, status: undefined });
  });
});

it.each<[string, string | null, ResponseInit]>([
  ['nothing', '', { headers: JSON_TYPE }],
  ['a text in brackets', '[busy]', { headers: JSON_TYPE }],
  ['a text in braces', '{"busy"}', { headers: JSON_TYPE }],
  ['a text that is no JSON', 'null and void', { headers: JSON_TYPE }],
  ['a text that is not announced as JSON', '[1, 2', {}],
  ['letters of several bytes', 'Grüße', { headers: { 'content-length': '7' } }],
  ['a compressed text', 'OK', { headers: { 'content-length': '22', 'content-encoding': 'gzip' } }],
  ['no content', null, { status: 204, headers: { 'content-length': '7' } }],
])('takes a whole answer as it is: %s', async (_case, text, init) => {
  answer(text, init);
  await expect(send()).resolves.toMatchObject({ data: text ?? '' });
});

it('misses no bytes that a HEAD only announces, or that a browser has not said to be compressed', async () => {
  answer(null, { headers: { 'content-length': '7' } });
  await expect(sendHttp({ url: '/', method: 'head' })).resolves.toMatchObject({ data: '' });
  const compressed = new Response('OK', { headers: { 'content-length': '22' } });
  fetchMock.mockResolvedValueOnce(Object.defineProperty(compressed, 'type', { value: 'cors' }));
  await expect(send()).resolves.toMatchObject({ data: 'OK' });
});
