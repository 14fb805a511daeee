import { test } from 'node:test';
import { expectSingleMeaning } from './doubleTaps';

test('nor does one in the lists of jobs and prints', () => expectSingleMeaning(/^prints-/, ['queue-edit-select-all']));
