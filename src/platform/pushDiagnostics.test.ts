/*
 * Runs `describePush` against a library whose channel query rejects, and collects both kinds of
 * log line in one array, warnings marked with `! `. The expected lines show that the later steps
 * still run and that tokens appear masked.
 */
import { describePush, type PushLibrary } from './pushDiagnostics';

it('goes on after a step that fails, and writes no whole token', async () => {
  const token = 'ExponentPushToken[abcdefghij]';
  const library = {
    getPermissionsAsync: async () => ({ status: 'granted', granted: true, canAskAgain: true }),
    getNotificationChannelsAsync: () => Promise.reject(new Error('no channels')),
    getExpoPushTokenAsync: async () => ({ type: 'expo', data: token }),
    // Five characters are too few to show in part, so the log gets only `…`.
    getDevicePushTokenAsync: async () => ({ type: 'android', data: 'short' }),
  } as unknown as PushLibrary;
  const lines: string[] = [];
  await describePush(library, token, { log: (line) => lines.push(line), warn: (line) => lines.push(`! ${line}`) });
  // Lines that depend on the environment, such as the platform version, may be there too without
  // failing the test.
  expect(lines).toEqual(
    expect.arrayContaining([
      '! google-services.json unreadable at build time: (extra.firebase missing)',
      'permission=granted granted=true canAskAgain=true',
      '! channels: Error: no channels',
      'pushToken=Expone…hij] storedToken=Expone…hij] matchesFresh=true',
      'devicePushToken(android)=…',
    ]),
  );
});
