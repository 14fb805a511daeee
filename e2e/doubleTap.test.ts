/*
 * Runs the shared double-tap check with a pattern for names that begin with printer, print- or
 * profile.
 */
import { test } from 'node:test';
import { expectSingleMeaning } from './doubleTaps';

test('where printers are commanded, a double tap carries out nothing beyond what its first tap asks for', () =>
  expectSingleMeaning(/^(printer|print-|profile)/, [
    'logout-button',
    'confirmation-confirm',
    'print-vote-success',
    'printer-controls-abort',
    'printer-controls-resume',
    'notification-option-abort',
  ]));
