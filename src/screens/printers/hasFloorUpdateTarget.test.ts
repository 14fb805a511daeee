/*
 * Checks that an update counts as helpful only when the printer is known, the first firmware
 * offered is not installed yet, and that firmware is not below the floor.
 */
import { hasFloorUpdateTarget } from './hasFloorUpdateTarget';

const offer = (firmware_uuid: string, firmware_name: string) => [{ firmware_uuid, firmware_name }];

it.each([
  ['nothing is known of it', { serial: 'B', latest_firmwares: offer('new', '1.18.0') }, false],
  ['nothing is offered', { serial: 'A', latest_firmwares: [] }, false],
  ['it has the newest already', { serial: 'A', firmware_uuid: 'new', latest_firmwares: offer('new', '1.18.0') }, false],
  ['the newest is below the floor', { serial: 'A', firmware_uuid: '', latest_firmwares: offer('', '1.16.9') }, false],
  [
    'the newest reaches the floor',
    { serial: 'A', firmware_uuid: 'old', latest_firmwares: offer('new', '1.17.0') },
    true,
  ],
  ['the newest is of another channel', { serial: 'A', latest_firmwares: offer('new', 'rc-1.2.0-0') }, true],
])('knows whether an update helps a printer when %s', (_case, known, helps) => {
  // The serial asked for is 'A' in each case, so a record of 'B' has to count as unknown.
  expect(hasFloorUpdateTarget([known], 'A', '1.17.0-0')).toBe(helps);
});
