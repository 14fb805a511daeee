/*
 * Pins down what is cut from addresses, texts and breadcrumbs, and just as much what has to stay.
 * The tables pair an input with its result, and null there means that the input comes back
 * unchanged, so near misses stand beside the hits. The breadcrumb cases also look at object
 * identity, because an untouched breadcrumb is handed back itself while a changed one is a copy.
 * The last table tells which breadcrumbs count as noise.
 */
import { isNoisyBreadcrumb, scrubBreadcrumb } from './breadcrumbs';
import { redactSignedUrl, scrubText } from './scrub';

// A key counts when `?` or `&` stands right before it and `=` right after it, so `mytoken`,
// `tokens` and `x-policy` pass. The search starts at the first `?`, which is why `/a&token=1` has
// no query to cut. One signing key takes the whole query with it, harmless parts such as `size=2`
// included.
it.each([
  ['https://s.test/a.jpg?X-AMZ-Signature=1', 'https://s.test/a.jpg?[redacted]'],
  ['https://s.test/a.jpg?size=2&Key-Pair-Id=1&x=2', 'https://s.test/a.jpg?[redacted]'],
  ['https://s.test/a?access_token=1', 'https://s.test/a?[redacted]'],
  ['/stream?token=1', '/stream?[redacted]'],
  ['https://s.test/a?size=2&page=3', null],
  ['https://s.test/a?mytoken=1&tokens=2&x-policy=3', null],
  ['https://s.test/a&token=1', null],
  ['https://s.test/a', null],
])('cuts the query off %s only when it signs the address', (url, expected) => {
  expect(redactSignedUrl(url)).toBe(expected ?? url);
});

it.each([
  ['GET https://a?x-amz-date=1 failed, see <http://b?c=1>', 'GET https://a?[redacted] failed, see <http://b?c=1>'],
  ['Authorization: Bearer abc.def-1', 'Authorization: Bearer [redacted]'],
  ['opened with token=abc-1, mytoken=2', 'opened with token=[redacted], mytoken=2'],
  [`seed S${'U'.repeat(57)}!`, 'seed [redacted]!'],
  ['jwt eyJhbGciOiJIUzI1NiJ9.eyJzdWIiOiIxIn0.c2ln!', 'jwt [redacted]!'],
  ['{"access_token":"abc","kind":"x"}', '{"access_token":[redacted],"kind":"x"}'],
  [String.raw`{"data":"{\"password\":\"a b\",\"n\":1}"}`, String.raw`{"data":"{\"password\":\[redacted],\"n\":1}"}`],
  ['grant_type=password&password=hunter2&x=1', 'grant_type=password&password=[redacted]&x=1'],
  ['mail to jo.doe+x@mail.example.org, now', 'mail to [mail address], now'],
  ['user=jo%40mail.test&x=1', 'user=[mail address]&x=1'],
  ['Is it ready? at core@7.1.2 the token expired', null],
])('takes secrets and mail addresses out of %s', (text, expected) => {
  expect(scrubText(text)).toBe(expected ?? text);
});

// The mail pattern starts only where a word begins and takes at most 64 characters before the @.
// Without the first rule, it would be tried anew at each of the 200,000 letters.
it('reads a long word in no time', () => {
  const startedAt = performance.now();
  scrubText('a'.repeat(200_000));
  expect(performance.now() - startedAt).toBeLessThan(200);
});

describe('a breadcrumb', () => {
  it('comes back as the same object when there is nothing to cut', () => {
    const breadcrumb = { message: 'GET /x', data: { url: 'https://s.test/a?x=1', 'http.query': 'x=1' } };
    // `toBe` compares the reference, so a copy with equal content would fail here.
    expect(scrubBreadcrumb(breadcrumb)).toBe(breadcrumb);
  });

  // The address keeps its path, but `http.query` is all query and is replaced as a whole.
  it('loses signed queries, also without their question mark, and stays as it was itself', () => {
    const breadcrumb = { message: 'm', data: { url: 'https://s.test/a?token=1', 'http.query': 'token=1', n: 1 } };
    expect(scrubBreadcrumb(breadcrumb)).toEqual({
      message: 'm',
      data: { url: 'https://s.test/a?[redacted]', 'http.query': '[redacted]', n: 1 },
    });
    // The caller's object must not change, so the cut value may appear in the copy alone.
    expect(breadcrumb.data['http.query']).toBe('token=1');
  });

  it('of a console line keeps the text, not the values that were written', () => {
    // An Error is not a plain record, so `scrubValue` would hand it back as it is. The breadcrumb
    // therefore has to lose the whole `arguments` list, while `logger` stays.
    const data = { arguments: [new Error('m')], logger: 'console' };
    expect(scrubBreadcrumb({ category: 'console', message: 'Error: m', data })).toEqual({
      category: 'console',
      message: 'Error: m',
      data: { logger: 'console' },
    });
  });

  const STREAM = 'GET /live_stream/v1/stream/5/';
  // The console tag is matched with its case, and a missing message is no noise. For requests the
  // path may come from the message or from `data.url`, where a query does not matter, and it must
  // match to its end: `statuses` is not `status`. The status code has to be a number that is
  // expected for the path: 425 is noise for an answer, while 404, '200' or no code at all keep the
  // breadcrumb.
  it.each([
    [true, { category: 'console', message: '[webrtc] offer' }],
    [true, { category: 'console', message: 'rn-webrtc:pc debug' }],
    [false, { category: 'console', message: '[WebRTC] offer' }],
    [false, { category: 'console' }],
    [true, { category: 'http', message: `${STREAM}printer/answer`, data: { status_code: 425 } }],
    [true, { category: 'http', message: `${STREAM}status`, data: { status_code: 200 } }],
    [true, { category: 'xhr', data: { url: `https://s.test${STREAM}viewer/ice-candidate?x=1`, status_code: 201 } }],
    [false, { category: 'http', message: `${STREAM}printer/answer`, data: { status_code: 404 } }],
    [false, { category: 'http', message: `${STREAM}printer/answer` }],
    [false, { category: 'http', message: `${STREAM}printer/answer`, data: { status_code: '200' } }],
    [false, { category: 'http', message: `${STREAM}statuses`, data: { status_code: 200 } }],
    [false, { category: 'http', message: `${STREAM}heartbeat`, data: { status_code: 200 } }],
    [false, { category: 'nats', message: `${STREAM}status`, data: { status_code: 200 } }],
  ])('is noise: %s for %j', (noisy, breadcrumb) => {
    expect(isNoisyBreadcrumb(breadcrumb)).toBe(noisy);
  });
});
