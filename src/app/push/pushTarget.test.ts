/*
 * Checks which link a tap on a push opens, for complete, partial and refused payloads.
 */
import { notificationTapUrl } from './pushTarget';

const NOTIFICATIONS = 'velmarin-mobile://notifications';

// A url wins over the other fields, and a refused one leads to the notifications even beside a
// serial. Empty text and the number 7 count as missing.
it.each([
  [
    { type: 'PRINT_FINISHED', printId: 'ab/c', serial: 'S1' },
    'velmarin-mobile://print?source=skyhub&printRunGuid=ab%2Fc',
  ],
  [{ type: 'RESIN_LOW', printId: 'ab', serial: 'S 1' }, 'velmarin-mobile://printer?serial=S%201'],
  [{ type: 'PRINT_FINISHED' }, NOTIFICATIONS],
  [{ url: 'velmarin-mobile://profile', serial: 'S1' }, 'velmarin-mobile://profile'],
  [{ url: '', serial: 7 }, NOTIFICATIONS],
  [{ url: 'https://elsewhere.example/login', serial: 'S1' }, NOTIFICATIONS],
  [{ url: 'velmarin-mobile://print?source=other' }, NOTIFICATIONS],
])('%j leads to %s', (payload, expected) => {
  expect(notificationTapUrl(payload)).toBe(expected);
});
