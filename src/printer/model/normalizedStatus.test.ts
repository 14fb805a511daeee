/*
 * Checks the pure functions of normalizedStatus through tables of inputs and expected results. The
 * rows concentrate on borders: missing values, numbers out of range, unlisted codes and the order
 * in which rules win.
 */
import {
  displayLayer,
  jobCompatibilityReason,
  labelToState,
  primaryStartBlockReason,
  printProgressPct,
  printResultFrom,
  statusCategory,
  statusLabelI18nKey,
} from './normalizedStatus';

// `as const` keeps the labels as literal types, which labelToState demands. Each row follows a
// label through both steps, to its state and on to its category.
test.each([
  ['PRINTING', 'printing', 'printing'],
  ['READY TO PRINT', 'ready', 'ready'],
  ['NOT READY', 'not_ready', 'attention'],
  ['IDLE', 'not_ready', 'attention'],
  ['COVER OPEN', 'not_ready', 'attention'],
  ['CONFIRM BUILD PLATFORM', 'needs_confirmation', 'attention'],
  ['CONFIRM TANK', 'needs_confirmation', 'attention'],
  ['CONFIRM IN APP', 'needs_confirmation', 'attention'],
  ['CONFIRM ON PRINTER', 'needs_confirmation', 'attention'],
  ['PREPRINT', 'preprint', 'printing'],
  ['FINISHED', 'finished', 'attention'],
  ['PAUSED', 'paused', 'attention'],
  ['PAUSING', 'pausing', 'printing'],
  ['CHECK PRINTER', 'error', 'error'],
  ['MAINTENANCE', 'maintenance', 'attention'],
  ['UPDATING', 'updating', 'attention'],
  ['NEEDS UPDATE', 'needs_update', 'attention'],
  ['ABORTING', 'aborting', 'printing'],
  ['INITIALIZING', 'initializing', 'attention'],
  ['OFFLINE', 'offline', 'offline'],
] as const)('%s is the state %s in the category %s', (label, state, category) => {
  expect(labelToState(label)).toBe(state);
  expect(statusCategory(state)).toBe(category);
});

// "toString" exists on every plain object by inheritance, so it would slip through a lookup that
// did not ask for own keys.
test('gives no translation key for a text that is no label', () => {
  expect(statusLabelI18nKey('FINISHED')).toBe('printerView.statusFinished');
  expect(statusLabelI18nKey('SOMETHING')).toBeUndefined();
  expect(statusLabelI18nKey('toString')).toBeUndefined();
});

test.each([
  [0, 1],
  [199, 200],
  [-1, 0],
  [null, 0],
])('shows raw layer %p as %p', (raw, shown) => {
  expect(displayLayer(raw)).toBe(shown);
});

// Times win where both are positive: 30 s of 120 s is 25 percent. With a zero, missing or negative
// time the layers decide, as 49 of 200 gives 24.5, and layer 300 of 200 stops at 100.
test.each([
  [30_000, 90_000, null, 0, 25],
  [0, 90_000, 49, 200, 24.5],
  [30_000, null, null, 200, 0],
  [null, null, null, 0, 0],
  [100, -50, 50, 200, 25],
  [null, null, 300, 200, 100],
])('elapsed %p, remaining %p, layer %p of %p is %p percent', (elapsed, remaining, layer, total, percent) => {
  expect(printProgressPct(elapsed, remaining, layer, total)).toBe(percent);
});

// The vote matters for a FINISHED print only: an aborted one stays aborted despite SUCCESS, and a
// running one has no result yet.
test.each([
  ['ABORTED', 'SUCCESS', 'aborted'],
  ['ERROR', null, 'failed'],
  ['FINISHED', 'SUCCESS', 'successful'],
  ['FINISHED', 'FAILURE', 'failed'],
  ['FINISHED', null, 'completed'],
  ['PRINTING', 'SUCCESS', null],
  [null, null, null],
] as const)('a print with status %p and vote %p is %p', (status, vote, result) => {
  expect(printResultFrom(status, vote)).toBe(result);
});

// 14942209 is 0xe40001, the first code of the group. 31719427 is 0x1e40003, the same as 14942211
// but for the top byte. 14942215 lies just past the last listed code.
test.each([
  [14942209, 'printerAlreadyPrinting'],
  [14942210, 'printerBusy'],
  [14942211, 'materialMismatch'],
  [14942212, 'insufficientMaterial'],
  [14942213, 'buildZoneMismatch'],
  [14942214, 'buildZoneMissing'],
  [31719427, 'materialMismatch'],
  [0xff000000 + 14942211, 'materialMismatch'],
  [14942215, null],
  [323, null],
  [null, null],
])('compatibility code %p means %p', (code, reason) => {
  expect(jobCompatibilityReason(code)).toBe(reason);
});

// The reasons are passed in an order other than their rank, to show that the position in the input
// does not count.
test.each([
  [['printerBusy', 'insufficientMaterial', 'printerNotReady'], 'printerNotReady'],
  [['printerAlreadyPrinting', 'printerBusy'], 'printerBusy'],
  [['buildZoneMissing', 'buildZoneMismatch', 'materialMismatch'], 'materialMismatch'],
  [[], null],
] as const)('of %p tells %p', (reasons, primary) => {
  expect(primaryStartBlockReason(reasons)).toBe(primary);
});
