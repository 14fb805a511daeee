/*
 * Turns compact tables of areas and numbers into lookups by the whole code that a printer sends.
 * Each table row is expanded by wholeCodes for both families of printers, and onFirstUse receives
 * the function that builds the map and the three sets. One map gives the subject of a code; the
 * sets mark codes that can be ignored or that keep the printer's own message or title.
 */
import { onFirstUse } from '../../lib/onFirstUse';
import type { ErrorSubject } from './errorTexts';

/** The codes of one area of the printer, counted from 1. The second family of printers has its own where they differ. */
type Codes = readonly [area: number, first: readonly number[], second?: readonly number[]];

/**
 * Without a second list, the first holds for both families; an empty list excludes a family. So
 * 0x01160001 is a resinMismatch, but 0x08160001 a lightEngineFan. A code should stand in one row
 * only, as a later row would overwrite an earlier one in the map.
 */
const SUBJECTS: readonly [subject: ErrorSubject, ...Codes][] = [
  ['machine', 0x01, upTo(64), [...upTo(63), 66]],
  ['internal', 0x02, upTo(4)],
  ['heating', 0x03, upTo(12)],
  ['levelling', 0x04, upTo(7)],
  ['lightEngine', 0x05, upTo(12)],
  ['tankOrCartridge', 0x06, upTo(41), upTo(42)],
  ['debris', 0x07, upTo(8), upTo(9)],
  ['mixer', 0x08, [1]],
  ['resinLevel', 0x09, upTo(25), upTo(23)],
  ['lightEngineOrFile', 0x0a, upTo(9)],
  ['coverOpen', 0x0b, [1]],
  ['camera', 0x0c, upTo(7)],
  ['debrisOnPlatform', 0x0d, [1]],
  ['printFile', 0x0f, upTo(6)],
  ['internal', 0x10, upTo(11)],
  ['internal', 0x11, [1]],
  ['platformNotDetected', 0x11, [], [2]],
  ['calibration', 0x12, upTo(13)],
  ['internal', 0x13, upTo(5)],
  ['resinPump', 0x14, upTo(15)],
  ['resinSpill', 0x15, upTo(2)],
  ['resinMismatch', 0x16, upTo(8), []],
  ['lightEngineFan', 0x16, [], upTo(3)],
  ['electronics', 0x17, upTo(7), []],
  ['internal', 0x17, [], upTo(2)],
  ['internal', 0x18, upTo(2), []],
  ['resinMismatch', 0x18, [], upTo(8)],
  ['electronics', 0x19, [], upTo(7)],
  ['internal', 0x1a, [], upTo(2)],
  ['wrongTank', 0x1b, [], upTo(2)],
  ['internal', 0x64, upTo(6)],
  ['printFile', 0x65, upTo(8)],
  ['internal', 0x67, upTo(4)],
  ['internal', 0x68, upTo(6)],
  ['internal', 0x69, [1]],
  ['internal', 0x6a, upTo(6)],
  ['internal', 0x6b, [1]],
  ['internal', 0x6d, [1]],
  ['internal', 0xc0, upTo(2)],
  ['internal', 0xc4, upTo(6)],
  ['printInterrupted', 0xd0, [4]],
  ['internal', 0xe0, upTo(11)],
  ['wifi', 0xe1, upTo(12)],
  ['system', 0xe2, upTo(5)],
  ['wrongCartridge', 0xe3, upTo(6)],
  ['alreadyPrinting', 0xe4, [1]],
  ['busy', 0xe4, [2]],
  ['wrongMaterial', 0xe4, [3]],
  ['tooLittleMaterial', 0xe4, [4]],
  ['wrongBuildArea', 0xe4, [5]],
  ['incompleteBuildArea', 0xe4, [6]],
  ['buildUnitNotEmpty', 0xe4, [], [7]],
  ['featureOrOperation', 0xf0, upTo(22)],
  ['notNow', 0xf1, upTo(16)],
  ['internal', 0xf2, upTo(4)],
  ['internal', 0xf4, upTo(4)],
];

/** The printer goes on if the user wants it to. */
const IGNORABLE: readonly Codes[] = [
  [0x06, [4, 6, 9, 10, 27, 31, 32], [4, 6, 9, 10, 27, 31, 32, 42]],
  [0x09, [7, 20, 24], [7, 16, 20, 21, 22]],
  [0x16, upTo(6), []],
  [0x18, [], upTo(6)],
];

/** Here the printer's own text says more than ours. */
const OWN_MESSAGE: readonly Codes[] = [
  [0x67, upTo(4)],
  [0x68, upTo(6)],
  [0x69, [1]],
  [0x6a, upTo(5)],
];
/**
 * The empty second list matters: without it, 0x08e20003 would be included as well as 0x01e20003.
 */
const OWN_TITLE: readonly Codes[] = [[0xe2, [3], []]];

/**
 * Has to stay a function declaration, which is hoisted: the tables above call it while the module
 * loads.
 */
function upTo(last: number): number[] {
  return Array.from({ length: last }, (_, index) => index + 1);
}

/** As the printers send them: family, area and number in one. */
function wholeCodes([area, first, second = first]: Codes): number[] {
  // Family 0x08, area 0xe4 and number 7 give 0x08e40007. The number has the lower 16 bits to
  // itself.
  const inFamily = (family: number) => (number: number) => family * 0x1000000 + area * 0x10000 + number;
  return [...first.map(inFamily(0x01)), ...second.map(inFamily(0x08))];
}

/** All codes that the app has texts for, and which of the texts. */
export const errorCodes = onFirstUse(() => ({
  subjects: new Map(SUBJECTS.flatMap(([subject, ...codes]) => wholeCodes(codes).map((code) => [code, subject]))),
  ignorable: new Set(IGNORABLE.flatMap(wholeCodes)),
  withOwnMessage: new Set(OWN_MESSAGE.flatMap(wholeCodes)),
  withOwnTitle: new Set(OWN_TITLE.flatMap(wholeCodes)),
}));
