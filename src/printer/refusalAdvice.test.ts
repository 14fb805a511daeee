/*
 * Checks the text that refusalAdvice gives for a refused start, with the state of each row laid
 * over a printer that is idle and ready. toContinue is not looked at.
 */
import { i18n } from '../i18n/i18n';
import type { PrinterModel } from './model/printerModel';
import { refusalAdvice } from './refusalAdvice';

/**
 * Holds only fields that refusalAdvice reads, hence the cast below. activePrint is absent, which
 * counts as not printing.
 */
const IDLE = {
  status: { online: true },
  notificationEvents: [],
  coverClosed: true,
  readiness: 'ready',
  buildPlatform: 'clean',
  tank: null,
};
const ASKS = { readiness: 'needs_confirmation', buildPlatform: 'needs_confirmation' };
const PRINTS = { activePrint: { guid: 'print-1' }, readiness: null };
const QUESTION = { type: 'resolutionRequest', title: 'Cartridge empty' };

// The last row has both a running print and an open question: the print wins for a start, so the
// title 'Cartridge empty' must not appear.
it.each([
  ['is ready', {}, undefined],
  ['asks for its platform', ASKS, 'Confirm Build Platform'],
  ['asks for it after a print', { ...ASKS, status: { online: true, labelKey: 'FINISHED' } }, 'Confirm Build Platform'],
  ['holds the last print', { readiness: 'not_ready', buildPlatform: 'remove_parts' }, 'Remove print and clean'],
  ['is open', { readiness: 'not_ready', coverClosed: false }, 'Cover Open'],
  ['misses something', { readiness: 'not_ready' }, "This print can't be started in the printer's current state."],
  ['does something else', { readiness: null }, "The printer is busy and can't start this print right now."],
  ['is not heard', { status: { online: false }, readiness: null }, undefined],
  ['waits in a print', { ...PRINTS, notificationEvents: [QUESTION] }, 'The printer is already running another print.'],
])('a printer that %s refuses a start for that', (_case, state, toStart) => {
  expect(refusalAdvice({ ...IDLE, ...state } as unknown as PrinterModel, i18n.t).toStart).toBe(toStart);
});
