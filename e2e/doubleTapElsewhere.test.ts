/*
 * Runs the same check for names that begin otherwise, leaving out app-guide and browser too.
 */
import { test } from 'node:test';
import { expectSingleMeaning } from './doubleTaps';

test('nor does one on any other screen', () =>
  expectSingleMeaning(/^(?!print|profile|app-guide|browser)/, ['code-entry-submit', 'notifications-mark-all-read']));
