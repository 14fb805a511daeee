/*
 * Pins down how firmware version texts are read, ordered and held against the floors of each
 * printer family. The later tables rest on the earlier ones: a text that does not parse has no
 * order, and without an order no update is required but an offered one is still shown.
 */
import {
  compareFirmwareVersions,
  getRequiredFirmwareUpdate,
  parseFirmwareVersion,
  resolveAvailableFirmwareVersion,
  supportsFirmwareUpdateRpc,
} from './firmwareVersion';

// Nightly is matched in any letter case, rc in lower case alone. A release may leave out its build
// number, which then reads as 0; an rc may not.
test.each([
  ['1.17.0', 'release', [1, 17, 0, 0]],
  [' 1.18.0-2 ', 'release', [1, 18, 0, 2]],
  ['nightly-26.06.30-0', 'nightly', [26, 6, 30, 0]],
  ['NIGHTLY-26.01.01-3', 'nightly', [26, 1, 1, 3]],
  ['rc-1.17.0-0', 'rc', [1, 17, 0, 0]],
  ['rc-beta.2-1.17.0-4', 'rc', [1, 17, 0, 4]],
  ['RC-1.16.0-2', 'unknown', []],
  ['rc-1.17.0', 'unknown', []],
  ['Dev-1.17.0-0', 'dev', []],
  ['1.2', 'unknown', []],
  ['1.17.0-0-extra', 'unknown', []],
])('reads %s as a %s version', (text, channel, sortKey) => {
  expect(parseFirmwareVersion(text)).toEqual({ channel, sortKey, raw: text.trim() });
});

test.each([null, undefined, '', '  '])('has no version for %p', (text) => {
  expect(parseFirmwareVersion(text)).toBeNull();
});

// Numbers are compared as numbers, so 1.9.0 comes before 1.10.0. Two dev builds have no order even
// though their channel is the same.
test.each([
  ['1.9.0', '1.10.0', -1],
  ['1.17.0', '1.17.0-0', 0],
  ['1.17.0-1', '1.17.0', 1],
  ['nightly-26.06.30-0', 'nightly-26.07.01-0', -1],
  ['1.17.0', 'rc-1.17.0-0', null],
  ['dev-a', 'dev-b', null],
  [null, '1.17.0', null],
])('orders %s against %s as %p', (a, b, order) => {
  expect(compareFirmwareVersions(a, b)).toBe(order);
});

// WREN has no rc floor for realtime but does have one for the update command, so rc-0.1.0-0 misses
// nothing and still lacks the command. A dev build has the command even without a known printer.
test.each([
  ['CIEL-1', '1.16.9', '1.17.0-0', false],
  ['CIEL-1', '1.17.0', undefined, false],
  ['CIMX-1', ' 1.18.0-2 ', undefined, true],
  ['CIEL-1', 'RC-1.16.0-2', undefined, false],
  ['CIEL-1', 'rc-1.16.0-2', 'rc-1.17.0-0', false],
  ['WREN', 'rc-0.1.0-0', undefined, false],
  ['WREN', 'rc-0.11.0-0', undefined, true],
  ['WREN', 'NIGHTLY-26.01.01-3', 'nightly-26.06.30-0', false],
  ['WREN', 'dev-anything', undefined, true],
  ['BRIO-1', '9.0.0', undefined, false],
  [null, 'dev-anything', undefined, true],
])('%s on %s: realtime floor missed %p, update command %p', (canonicalId, installed, floor, updateCommand) => {
  expect(getRequiredFirmwareUpdate(canonicalId, installed)?.floor).toBe(floor);
  expect(supportsFirmwareUpdateRpc(canonicalId, installed)).toBe(updateCommand);
});

// Across channels there is no order, so the nightly row is offered the release.
test.each([
  ['1.18.0', '1.18.0-0', null],
  ['1.18.0', '1.17.0', null],
  ['1.17.0', ' 1.18.0 ', '1.18.0'],
  ['nightly-26.06.30-0', '1.18.0', '1.18.0'],
  ['dev-x', '1.0.0', '1.0.0'],
  ['1.2', '1.3.0', '1.3.0'],
  [null, '1.18.0', '1.18.0'],
  ['1.18.0', ' ', null],
])('with %s installed, %s offered gives %p', (installed, offered, shown) => {
  expect(resolveAvailableFirmwareVersion(installed, offered)).toBe(shown);
});
