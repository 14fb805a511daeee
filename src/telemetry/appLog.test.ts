/*
 * Checks how the app's log turns values into text, keeps a limited list, exports it, informs its
 * readers and captures the console. Entries are cleared before each test, but the module is
 * shared: a listener, a sink or the captured console that one test leaves behind stays in place
 * for those after it.
 */
import {
  clearDebugLogs,
  DEBUG_LOG_LIMIT,
  formatDebugLogs,
  getDebugLogs,
  httpLog,
  installConsoleCapture,
  natsLog,
  pushDebugLog,
  setDebugLogSink,
  subscribeDebugLog,
} from './appLog';

beforeEach(clearDebugLogs);

it('keeps name and message of an error, and nothing else of it', () => {
  const error = Object.assign(new TypeError('no reply'), { config: { headers: { Authorization: 'Bearer secret' } } });
  natsLog.warn('Connection failed:', error, { cause: error, attempt: 2, access_token: 'secret' });
  expect(getDebugLogs()).toMatchObject([
    {
      tag: 'NATS',
      level: 'warn',
      message:
        'Connection failed: TypeError: no reply ' +
        '{"cause":"TypeError: no reply","attempt":2,"access_token":"[redacted]"}',
    },
  ]);
});

it('gets over values that cannot be written down', () => {
  const circular: Record<string, unknown> = { name: 'a', big: 5n, bytes: new Uint8Array(3) };
  circular.self = circular;
  // Two equal objects side by side are both written out; just the reference back to the object
  // that holds it becomes [circular].
  circular.again = [{ name: 'b' }, { name: 'b' }];
  const hostile = {
    toJSON() {
      throw new Error('no');
    },
  };
  httpLog.log('x', circular, hostile, undefined, null, Symbol('s'));
  expect(getDebugLogs()[0]?.message).toBe(
    'x {"name":"a","big":"5","bytes":"[3 bytes]","self":"[circular]","again":[{"name":"b"},{"name":"b"}]} ' +
      '[unreadable value] undefined null Symbol(s)',
  );
});

it('holds the newest lines and gives the same list until the next one', () => {
  for (let line = 0; line <= DEBUG_LOG_LIMIT; line += 1) {
    pushDebugLog('log', 'T', `line ${line}`);
  }
  const logs = getDebugLogs();
  expect(logs).toHaveLength(DEBUG_LOG_LIMIT);
  expect([logs[0]?.message, logs.at(-1)?.message]).toEqual(['line 1', `line ${DEBUG_LOG_LIMIT}`]);
  // The same object is expected, not an equal one, so a reader can tell by reference whether
  // anything changed.
  expect(getDebugLogs()).toBe(logs);
  pushDebugLog('log', 'T', 'next');
  expect(getDebugLogs()).not.toBe(logs);
});

it('exports every line without what is signed or secret', () => {
  expect(formatDebugLogs()).toBe('');
  pushDebugLog('warn', 'T', 'GET https://s.test/a?token=1');
  pushDebugLog('log', 'T', 'second');
  expect(formatDebugLogs()).toMatch(/^\S+Z WARN \[T\] GET https:\/\/s\.test\/a\?\[redacted\]\n\S+Z LOG \[T\] second$/);
});

it('tells its readers of every change until they leave, and survives them', () => {
  const listener = jest.fn();
  const leave = subscribeDebugLog(listener);
  subscribeDebugLog(() => {
    throw new Error('broken reader');
  });
  setDebugLogSink(({ message }) => {
    throw new Error(message);
  });
  natsLog.log('one');
  clearDebugLogs();
  leave();
  natsLog.log('two');
  // The two calls are for 'one' and for the clearing. 'two' came after the listener had left, and
  // is the single entry below, written although the other listener and the sink both throw.
  expect(listener).toHaveBeenCalledTimes(2);
  expect(getDebugLogs()).toHaveLength(1);
});

it('captures the console, and does not hear its own echo', () => {
  // The spies must stand before the capture, which binds the console methods it finds. That way
  // they hear both the captured lines and the echo.
  const shown = (['debug', 'info', 'log', 'warn', 'error'] as const).map((method) =>
    jest.spyOn(console, method).mockImplementation(),
  );
  installConsoleCapture();
  console.info('[App] started', { at: 1 });
  console.error(new Error('broken'));
  natsLog.error('gone');
  expect(getDebugLogs().map(({ level, message }) => `${level} ${message}`)).toEqual([
    'log [App] started {"at":1}',
    'error Error: broken',
    'error gone',
  ]);
  // The echo of 'gone' reaches the bound console.error directly, so it shows up here once and adds
  // no fourth entry above.
  expect(shown.flatMap(({ mock }) => mock.calls)).toEqual([
    ['[App] started', { at: 1 }],
    [expect.any(Error)],
    ['[NATS] gone'],
  ]);
});
