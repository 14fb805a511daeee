/*
 * Pins the generated message schemas to the bytes that go over the wire, and to the sources they
 * are generated from. Small helpers turn messages into spaced hex and back, so that expectations
 * can be read byte by byte. The tests cover encoding, the decoding of replies, of unnamed enum
 * numbers and of fields with unknown content, and the agreement between the schemas of two printer
 * models. The last one runs the generator into a temporary folder and compares its output with the
 * files next to this test.
 */
import { execFileSync } from 'node:child_process';
import { mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

import {
  create,
  createRegistry,
  fromBinary,
  toBinary,
  type DescMessage,
  type MessageInitShape,
} from '@bufbuild/protobuf';

import { BroadcastFeatureSupportSchema } from './velmarin/devlane/shared/v1/broadcast_feature_support_pb';
import { BroadcastResinVolumeUpdatedSchema } from './velmarin/devlane/shared/v1/broadcast_resin_volume_updated_pb';
import { CartridgeSchema } from './velmarin/devlane/shared/v1/cartridge_pb';
import { Feature } from './velmarin/devlane/shared/v1/feature_pb';
import { FieldNumberMaskSchema } from './velmarin/devlane/shared/v1/field_number_mask_pb';
import { JobSchema } from './velmarin/devlane/shared/v1/job_pb';
import { NetworkConfigurationSchema } from './velmarin/devlane/shared/v1/network_configuration_pb';
import { PersonNamePreformattedSchema } from './velmarin/devlane/shared/v1/person_name_preformatted_pb';
import { PrintQueueSortOrder } from './velmarin/devlane/shared/v1/print_queue_sort_order_pb';
import { ReplyError } from './velmarin/devlane/shared/v1/reply_error_pb';
import { ReplyPausePrintSchema } from './velmarin/devlane/shared/v1/reply_pause_print_pb';
import { ReplyUpdateSettingsSchema } from './velmarin/devlane/shared/v1/reply_update_settings_pb';
import { RequestAddJobToQueueSchema } from './velmarin/devlane/shared/v1/request_add_job_to_queue_pb';
import { RequestConfirmBuildPlatformSchema } from './velmarin/devlane/shared/v1/request_confirm_build_platform_pb';
import { RequestPausePrintSchema } from './velmarin/devlane/shared/v1/request_pause_print_pb';
import { RequestResolveActiveNotificationSchema } from './velmarin/devlane/shared/v1/request_resolve_active_notification_pb';
import { RequestResolvePrintVoteSchema } from './velmarin/devlane/shared/v1/request_resolve_print_vote_pb';
import { RequestTakePhotoSchema } from './velmarin/devlane/shared/v1/request_take_photo_pb';
import { ResinTargetSchema } from './velmarin/devlane/shared/v1/resin_target_pb';
import { Resolution } from './velmarin/devlane/shared/v1/resolution_pb';
import { SettingsAudioSchema } from './velmarin/devlane/shared/v1/settings_audio_pb';
import { SettingsPrintQueueSchema } from './velmarin/devlane/shared/v1/settings_print_queue_pb';
import { RequestUpdateSettingsCameraSchema as CieloCameraUpdate } from './velmarin/devlane/tavocielo/v1/request_update_settings_camera_pb';
import { StatusSchema as CieloStatusSchema } from './velmarin/devlane/tavocielo/v1/status_pb';
import { RequestUpdateSettingsCameraSchema as NookCameraUpdate } from './velmarin/devlane/tavonook/v1/request_update_settings_camera_pb';
import { StatusSchema as NookStatusSchema } from './velmarin/devlane/tavonook/v1/status_pb';

/**
 * Puts a space after each pair of digits but the last, so the result equals a hand-written
 * expectation without trimming.
 */
const hex = (bytes: Uint8Array) =>
  Buffer.from(bytes)
    .toString('hex')
    .replace(/(..)(?!$)/g, '$1 ');
/**
 * The spaces must go first, because Buffer stops decoding hex at the first character that is not a
 * digit.
 */
const bytes = (text: string) => Uint8Array.from(Buffer.from(text.replaceAll(' ', ''), 'hex'));

function wire<Desc extends DescMessage>(schema: Desc, init: MessageInitShape<Desc>): string {
  return hex(toBinary(schema, create(schema, init)));
}

// Each expectation reads as tag, then content. In the pause, 12 is field 2 with a length, 03 is
// that length, and 61 62 63 is 'abc'. The rows with false and zero matter most: a field that
// tracks presence, or an arm of a oneof, is written even with its default value, so 'set zeros'
// gives eight bytes and 'unset fields' none. Losing that difference would turn a vote against a
// print into no vote.
test.each([
  ['a pause', wire(RequestPausePrintSchema, { printGuid: 'abc' }), '12 03 61 62 63'],
  ['a request without arguments', wire(RequestTakePhotoSchema, {}), ''],
  [
    'an empty arm',
    wire(RequestAddJobToQueueSchema, { jobGuid: 'j', position: { case: 'atTheEnd', value: {} } }),
    '12 01 6a 22 00',
  ],
  [
    'a vote against a print',
    wire(RequestResolvePrintVoteSchema, { jobGuid: 'j', printGuid: 'p', vote: { case: 'voteSuccess', value: false } }),
    '12 01 6a 1a 01 70 20 00',
  ],
  ['a set false', wire(RequestConfirmBuildPlatformSchema, { isBuildPlatformClean: false }), '10 00'],
  [
    'an enum',
    wire(RequestResolveActiveNotificationSchema, { id: 'n1', resolution: Resolution.ABORT }),
    '12 02 6e 31 18 01',
  ],
  ['set zeros', wire(SettingsAudioSchema, { volume: 0, muted: false }), '15 00 00 00 00 18 00'],
  ['unset fields', wire(SettingsAudioSchema, {}), ''],
  ['the first of two orders', wire(SettingsPrintQueueSchema, { sortOrder: PrintQueueSortOrder.FIFO }), '08 01'],
  [
    'a nested field mask',
    wire(FieldNumberMaskSchema, { fields: [{ fieldNumber: 2, children: [{ fieldNumber: 3 }] }] }),
    '0a 06 08 02 12 02 08 03',
  ],
  [
    'a set but empty message',
    wire(ReplyUpdateSettingsSchema, { reply: { case: 'settingsUpdated', value: { ignored: {} } } }),
    '1a 02 0a 00',
  ],
])('%s has its agreed bytes', (_name, actual, expected) => {
  expect(actual).toBe(expected);
});

test('a reply tells a failure from a success and from neither', () => {
  const read = (text: string) => fromBinary(ReplyPausePrintSchema, bytes(text)).reply;

  // Field 3 holds five bytes, and inside them field 1 holds the three letters of the guid.
  expect(read('1a 05 0a 03 61 62 63')).toMatchObject({ case: 'printPaused', value: { printGuid: 'abc' } });
  // An empty field 1 comes ahead of the failure in field 2 and must not hide it. Within the
  // failure, 08 04 is the error number and 1a 01 78 the text 'x'.
  expect(read('0a 00 12 05 08 04 1a 01 78')).toMatchObject({
    case: 'failure',
    value: { replyError: ReplyError.INVALID_STATE_FOR_REQUEST, errorMessage: 'x' },
  });
  // No bytes at all are still a valid message, so decoding does not throw; a caller has to handle
  // the undefined case itself.
  expect(read('').case).toBeUndefined();
});

test('numbers that no enum names survive decoding', () => {
  // The second entry holds the varint e7 07: 0x67 + 7 × 128 = 103 + 896 = 999, a number without a
  // name in the enum.
  const { supportedFeatures } = fromBinary(BroadcastFeatureSupportSchema, bytes('12 02 08 08 12 03 08 e7 07'));

  // The unnamed number stays in the list as a plain number, so code that switches over features
  // must expect values outside the enum.
  expect(supportedFeatures.map(({ feature }) => feature)).toEqual([Feature.PRINT_INFO_IN_ALL_NOTIFICATIONS, 999]);
});

test('units in capitals keep them in memory', () => {
  // The property is volumeML, with both last letters in capitals. The card rows read job.volumeML,
  // so a generator that spelt it otherwise would leave them without a volume.
  expect(create(BroadcastResinVolumeUpdatedSchema, { volumeML: 1 }).volumeML).toBe(1);
  expect(create(JobSchema, { volumeML: 2 }).volumeML).toBe(2);
  expect(create(CartridgeSchema, { measuredVolumeML: 3 }).measuredVolumeML).toBe(3);
  // A target of 0 degrees is a real value: as an arm of a oneof it is written as tag 09 and eight
  // zero bytes, not left out.
  expect(wire(ResinTargetSchema, { temperature: { case: 'temperatureTargetC', value: 0 } })).toBe(
    '09 00 00 00 00 00 00 00 00',
  );
});

test('messages whose fields are not agreed on decode with any content', () => {
  // Ten bytes with a varint, a four-byte value and a one-byte field, which is why 0a stands as the
  // length in front of them below.
  const anything = '08 01 15 00 00 00 00 1a 01 ff';

  // The known field comes after the arbitrary content, so this also shows that the reader skips
  // exactly ten bytes and finds 'Ada' behind them.
  expect(fromBinary(PersonNamePreformattedSchema, bytes(`0a 0a ${anything} 5a 03 41 64 61`))).toMatchObject({
    formalityDefaultLengthDefault: 'Ada',
  });
  expect(fromBinary(NetworkConfigurationSchema, bytes(`0a 0a ${anything} 18 01`)).wifiEnabled).toBe(true);
});

test('both models number the same states alike and keep their own types apart', () => {
  // One pass over one model is enough. A field that both have must share its number, and a number
  // that only this model uses must be free in the other; field numbers are unique within a
  // message, so a clash from the other side would show here too.
  for (const field of CieloStatusSchema.fields) {
    const twin = NookStatusSchema.fields.find(({ name }) => name === field.name);
    if (twin) expect(twin.number).toBe(field.number);
    else expect(NookStatusSchema.fields.map(({ number }) => number)).not.toContain(field.number);
  }
  // Both messages have the same short name. The registry finds types by their full name, so if the
  // packages were equal, one would displace the other and the list below would be shorter.
  const registry = createRegistry(CieloCameraUpdate, NookCameraUpdate);
  expect([...registry].map(({ typeName }) => typeName)).toEqual([
    'velmarin.devlane.tavocielo.v1.RequestUpdateSettingsCamera',
    'velmarin.devlane.tavonook.v1.RequestUpdateSettingsCamera',
  ]);
});

test('the generated files are those of the sources', () => {
  const fresh = mkdtempSync(join(tmpdir(), 'protocol-'));
  try {
    // Runs the generator with the same Node binary as the tests, writing to the fresh folder. A
    // non-zero exit throws and fails the test.
    execFileSync(process.execPath, [join(__dirname, '../../scripts/protocol.mjs'), fresh]);
    // Maps each file's path, cut to the part after the folder, to its text, so that two folders
    // can be compared. Only 'velmarin' is read, which keeps this test file out of the comparison.
    const read = (folder: string) =>
      Object.fromEntries(
        readdirSync(join(folder, 'velmarin'), { recursive: true, withFileTypes: true })
          .filter((entry) => entry.isFile())
          .map((entry) => join(entry.parentPath, entry.name))
          .map((path) => [path.slice(folder.length), readFileSync(path, 'utf8')]),
      );
    // Compares names as well as contents, so a file that is left over or was never generated fails
    // just as an edited one does.
    expect(read(__dirname)).toEqual(read(fresh));
  } finally {
    // Runs after a failed comparison too, so no temporary folder stays behind.
    rmSync(fresh, { recursive: true });
  }
}, 30_000);
