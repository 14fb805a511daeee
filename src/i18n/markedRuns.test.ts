import { markedRuns } from './markedRuns';

it.each([
  ['under Support / <n>1.</n> App Onboarding.', ['under Support / ', '*1.', ' App Onboarding.']],
  ['<n>1.</n><n>2.</n>', ['*1.', '*2.']],
  ['no mark', ['no mark']],
  ['', []],
  ['<n>1. never closed', ['<n>1. never closed']],
  ['<n>over\nlines</n>', ['<n>over\nlines</n>']],
])('cuts %j', (text, runs) => {
  expect(markedRuns(text).map((run) => (run.isMarked ? '*' : '') + run.text)).toEqual(runs);
});
