/*
 * Runs `startBlockDisplay` with the app's own translation function and compares the message alone,
 * so the expected strings are the English texts that a user reads.
 */
import { i18n } from '../i18n/i18n';
import type { StartBlockReason } from './model/normalizedStatus';
import { startBlockDisplay } from './startBlockDisplay';

const names = { loadedName: 'Grey', requiredName: 'Clear' };

// Each row holds the reason, the warning, the names and the expected message. A reason wins over a
// warning, one empty name is enough for the generic mismatch text, and 'buildZoneMissing' gets the
// general message.
it.each<[StartBlockReason | null, StartBlockReason | null, typeof names | null, string | null]>([
  [null, null, null, null],
  [null, 'printerBusy', null, null],
  [null, 'insufficientMaterial', null, 'This print may run out of resin before it finishes. You can still start it.'],
  [
    'insufficientMaterial',
    'insufficientMaterial',
    null,
    "There isn't enough material loaded to finish this print. Add material to start.",
  ],
  ['materialMismatch', null, names, 'This print needs Clear, but Grey is loaded. Swap the material to start.'],
  [
    'materialMismatch',
    null,
    { ...names, loadedName: '' },
    "The loaded material is incompatible with this print's material. Load the correct material to start.",
  ],
  ['buildZoneMissing', null, null, "This print can't be started in the printer's current state."],
])('tells of the reason %s and the warning %s with %j', (reason, warning, mismatch, message) => {
  expect(startBlockDisplay(reason, warning, mismatch, i18n.t)?.message ?? null).toBe(message);
});
