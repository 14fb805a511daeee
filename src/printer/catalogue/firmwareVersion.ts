/**
 * Reads firmware version texts and answers three questions: is an offered version worth showing,
 * does the printer miss a required floor, and does it take the update command. Everything rests on
 * the parser, which sorts a text into a channel and, where the channel has an order, into four
 * numbers. Versions compare within one channel; across channels the comparison gives null, and
 * each caller decides what that uncertainty means. Floors are looked up by printer family and by
 * the channel of the installed version.
 */
type FirmwareChannel = 'release' | 'rc' | 'nightly' | 'dev' | 'unknown';

interface ParsedFirmwareVersion {
  channel: FirmwareChannel;
  /** Empty for the channels whose versions have no order. */
  sortKey: readonly number[];
  /**
   * The trimmed text, with its letter case kept.
   */
  raw: string;
}

/**
 * Dev and unknown are left out because their versions cannot be compared with a floor.
 */
type FlooredChannel = 'release' | 'rc' | 'nightly';

/** Lowest version per printer family and release channel. A channel without one has no requirement. */
type FirmwareFloors = Readonly<Record<string, Readonly<Partial<Record<FlooredChannel, string>>>>>;

interface RequiredFirmwareUpdate {
  floor: string;
  channel: FlooredChannel;
}

/** Below these the printer does not speak the realtime protocol that the app needs. */
const FIRMWARE_FLOOR: FirmwareFloors = {
  'CIEL-1': { release: '1.17.0-0', rc: 'rc-1.17.0-0', nightly: 'nightly-26.06.30-0' },
  'CIMX-1': { release: '1.17.0-0', rc: 'rc-1.17.0-0', nightly: 'nightly-26.06.30-0' },
  WREN: { release: '0.8.1-0', nightly: 'nightly-26.06.30-0' },
};

/** From these on the printer takes the command to update its firmware. */
const FIRMWARE_UPDATE_RPC_FLOOR: FirmwareFloors = {
  'CIEL-1': { release: '1.18.0-0', rc: 'rc-1.18.0-0', nightly: 'nightly-26.09.19-0' },
  'CIMX-1': { release: '1.18.0-0', rc: 'rc-1.18.0-0', nightly: 'nightly-26.09.19-0' },
  WREN: { release: '0.11.0-0', rc: 'rc-0.11.0-0', nightly: 'nightly-26.09.19-0' },
};

/**
 * Each form captures four numbers in the same order, which the parser relies on. An rc may carry
 * name parts before its numbers; they must begin with a letter, so "rc-beta.2-1.17.0-4" still
 * yields 1.17.0 and build 4.
 */
const ORDERED_FORMS: readonly (readonly [FlooredChannel, RegExp])[] = [
  ['nightly', /^nightly-(\d+)\.(\d+)\.(\d+)-(\d+)$/i],
  ['rc', /^rc-(?:[A-Za-z][A-Za-z0-9_.]*-)*(\d+)\.(\d+)\.(\d+)-(\d+)$/],
  ['release', /^(\d+)\.(\d+)\.(\d+)(?:-(\d+))?$/],
];

export function parseFirmwareVersion(version: string | null | undefined): ParsedFirmwareVersion | null {
  const raw = version?.trim() ?? '';
  if (raw === '') return null;
  for (const [channel, form] of ORDERED_FORMS) {
    const match = form.exec(raw);
    // The build group is undefined when a release leaves it out, so 1.17.0 becomes [1, 17, 0, 0]
    // and equals 1.17.0-0.
    if (match) return { channel, sortKey: match.slice(1, 5).map((digits) => Number(digits ?? 0)), raw };
  }
  return { channel: /^dev-/i.test(raw) ? 'dev' : 'unknown', sortKey: [], raw };
}

function getFirmwareChannel(version: string | null | undefined): FirmwareChannel {
  return parseFirmwareVersion(version)?.channel ?? 'unknown';
}

/** Null when the two have no common order, such as a release and a nightly build. */
export function compareFirmwareVersions(a: string | null | undefined, b: string | null | undefined): -1 | 0 | 1 | null {
  const left = parseFirmwareVersion(a);
  const right = parseFirmwareVersion(b);
  if (!left || !right || left.channel !== right.channel) return null;
  // Without this, two different dev builds would have nothing to compare and come out as equal.
  if (left.sortKey.length === 0 || right.sortKey.length === 0) return null;
  const length = Math.max(left.sortKey.length, right.sortKey.length);
  for (let position = 0; position < length; position += 1) {
    const difference = (left.sortKey[position] ?? 0) - (right.sortKey[position] ?? 0);
    // The first difference decides: 1.9.0 against 1.10.0 ends at 9 and 10, whatever follows.
    if (difference !== 0) return difference < 0 ? -1 : 1;
  }
  return 0;
}

/**
 * False also when the two cannot be compared, so it does not prove that the installed version is
 * recent enough.
 */
export function isFirmwareOutdated(installed: string | null | undefined, target: string | null | undefined): boolean {
  return compareFirmwareVersions(installed, target) === -1;
}

/** The offered version, unless it is known to be no newer than the installed one. */
export function resolveAvailableFirmwareVersion(
  installed: string | null | undefined,
  available: string | null | undefined,
): string | null {
  const offered = available?.trim() ?? '';
  if (offered === '') return null;
  const order = compareFirmwareVersions(installed, offered);
  // With no common order the offer is shown: an installed nightly or unreadable version does not
  // hide a release.
  return order === null || order === -1 ? offered : null;
}

/**
 * Null means that no missed floor could be shown, which includes an unknown printer, an unreadable
 * version and a channel without a floor. CIEL-1 on 1.16.9 gets the release floor 1.17.0-0.
 */
export function getRequiredFirmwareUpdate(
  canonicalId: string | null | undefined,
  installed: string | null | undefined,
  floors: FirmwareFloors = FIRMWARE_FLOOR,
): RequiredFirmwareUpdate | null {
  const required = floorFor(canonicalId, installed, floors);
  return required && isFirmwareOutdated(installed, required.floor) ? required : null;
}

export function supportsFirmwareUpdateRpc(
  canonicalId: string | null | undefined,
  installed: string | null | undefined,
  floors: FirmwareFloors = FIRMWARE_UPDATE_RPC_FLOOR,
): boolean {
  // Has to come before the lookup, which returns null for dev builds and would turn this into a
  // refusal.
  if (getFirmwareChannel(installed) === 'dev') return true;
  const required = floorFor(canonicalId, installed, floors);
  // Here a missing floor means no, the opposite of the check above: the command counts as
  // supported only where a floor is known and met.
  return required !== null && !isFirmwareOutdated(installed, required.floor);
}

function floorFor(
  canonicalId: string | null | undefined,
  installed: string | null | undefined,
  floors: FirmwareFloors,
): RequiredFirmwareUpdate | null {
  // Taking the floor from the installed version's own channel keeps the later comparison within
  // one channel.
  const channel = getFirmwareChannel(installed);
  if (!canonicalId || channel === 'dev' || channel === 'unknown') return null;
  const floor = floors[canonicalId]?.[channel];
  return floor ? { floor, channel } : null;
}
