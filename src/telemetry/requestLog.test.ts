/*
 * Exercises the request log through its exported functions: how addresses become keys, how old
 * entries are trimmed, and how a request is ended. The log is module state shared by the tests, so
 * it is emptied before each of them; the counts and positions expected below depend on that.
 */
import {
  beginRequest,
  getRequestEntries,
  resetRequestLog,
  restRequestKey,
  subscribeRequestLog,
  timeRequest,
} from './requestLog';

beforeEach(resetRequestLog);

const GUID = '3f2504e0-4f89-11d3-9a0c-0305e82c3301';

it.each([
  ['/skyhub/v1/my/printers/?detailed=True', '/skyhub/v1/my/printers/'],
  ['https://api.example.com/skyhub/v1/my/user/', '/skyhub/v1/my/user/'],
  ['/skyhub/v1/my/printers/ABC-123/photoondemand/', '/skyhub/v1/my/printers/:id/photoondemand/'],
  ['/skyhub/v1/my/groups/12/printers/ABC-123/', '/skyhub/v1/my/groups/:id/printers/:id/'],
  [`/skyhub/v1/my/prints/${GUID}/`, '/skyhub/v1/my/prints/:id/'],
  ['/skyhub/v1/my/printers/lowercase-name/', '/skyhub/v1/my/printers/lowercase-name/'],
  ['', ''],
])('names %s as %s', (url, key) => {
  expect(restRequestKey(url)).toBe(key);
});

it('drops the oldest ended entries beyond 1200, never one in flight', () => {
  const ends = Array.from({ length: 1200 }, (_, index) => beginRequest('rest', String(index)));
  ends.slice(0, 50).forEach((end) => end({ ok: true }));
  // This is entry 1201, so trimming starts with a surplus of 201, but just the 50 ended entries
  // may go and 1151 remain.
  beginRequest('rest', 'one more');
  expect(getRequestEntries()).toHaveLength(1151);
  ends.forEach((end) => end({ ok: true }));
  // The list stands at 1151, so the last of these calls brings it to 1201 and 201 ended entries
  // are dropped, leaving 1000.
  Array.from({ length: 50 }, () => beginRequest('rest', 'later'));
  expect(getRequestEntries()).toHaveLength(1000);
});

it('counts only the first end of a request', async () => {
  const listener = jest.fn();
  const unsubscribe = subscribeRequestLog(listener);
  const end = beginRequest('asset', 'previews', 'S1');
  end({ ok: true, bytes: 5 });
  end({ ok: false });
  expect(getRequestEntries()).toMatchObject([{ serial: 'S1', ok: true, bytes: 5 }]);
  expect(listener).toHaveBeenCalledTimes(2);
  unsubscribe();
  await expect(timeRequest('media', 'download', null, () => Promise.reject(new Error('gone')))).rejects.toThrow('gone');
  expect(getRequestEntries()[1]).toMatchObject({ ok: false, endedAt: expect.any(Number) });
});
