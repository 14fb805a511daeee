import { test } from 'node:test';
import { expectSingleMeaning } from './doubleTaps';

test('where printers are commanded, a double tap carries out nothing beyond what its first tap asks for', () =>
  expectSingleMeaning(/^(print|profile)/, [
    'logout-button',
    'confirmation-confirm',
    'queue-edit-select-all',
    'print-vote-success',
    'printer-controls-abort',
    'printer-controls-resume',
    'notification-option-abort',
  ]));
