/*
 * Checks which accounts count as internal, how an empty report looks, and the full path from
 * recorded calls, events and log lines to a shared file and its deletion. The last test fills the
 * real stores and reads the written file back.
 */
import { File, Paths } from '../platform/files';
import { shareFile } from '../platform/shareFile.jest';
import { pushDebugLog } from './appLog';
import { deleteDebugLogExports, exportDebugLogs, formatDebugLogExport } from './debugLogExport';
import { isInternalAccount } from './internalAccounts';
import { recordAnalyticsEvent, recordHttpCall } from './stats';

// Keeps the real configuration except for two values: a recognisable secret that the last test
// searches for, and the suffix the account table is written against.
jest.mock('../config', () => ({
  ...jest.requireActual('../config'),
  CLIENT_SECRET: 'hidden',
  INTERNAL_EMAIL_SUFFIXES: ['@maker.example'],
}));

// The suffix begins with '@', so a subdomain does not match, while a difference in case does not
// matter.
it.each([
  ['Ada@Maker.Example', true],
  ['ada@lab.maker.example', false],
  ['ada@maker.example.org', false],
  ['', false],
])('%s works for the maker: %s', (email, isInternal) => expect(isInternalAccount(email)).toBe(isInternal));

// Empty lists lose their heading too; only the log section remains, with a placeholder.
it('leaves out what has no entries', () => {
  expect(formatDebugLogExport('platform: android 35', [], [], '')).toBe(
    'platform: android 35\n\n--- Logs ---\n(no log entries)',
  );
});

it('shares the whole report without a secret or a mail address, and deletes it at the sign-out', async () => {
  const url = '/skyhub/v1/files/?token=abcdef';
  recordHttpCall({ method: 'GET', url, status: 0, durationMs: 120, ok: false });
  recordAnalyticsEvent('Login', { account: 'ada@example.com', screen: { name: 'Home' } });
  pushDebugLog('warn', 'HTTP', 'refused: Bearer abc.def for ada@example.com');
  await exportDebugLogs();

  const file = new File(shareFile.mock.calls[0]![0]);
  const { name } = file;
  expect(name).toMatch(/^debug-\d{4}-\d\d-\d\dT\d\d-\d\d-\d\d-\d{3}Z\.txt$/);
  const report = file.textSync();
  expect(report).toContain('CLIENT_SECRET: set');
  expect(report).toContain('×1  GET  0  120ms  /skyhub/v1/files/?[redacted]');
  expect(report).toContain('    screen.name: Home');
  // One fragment for each thing planted above: the URL token, the bearer token, the mail address
  // and the mocked client secret.
  expect(report).not.toMatch(/abcdef|abc\.def|ada@|hidden/);

  deleteDebugLogExports();
  expect(new File(Paths.cache, name).exists).toBe(false);
});
