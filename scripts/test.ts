import { readdirSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { exportAndroid, exportWeb } from './exportApp';
import { runSteps, type Step, type StepResult } from './steps';

const bin = (name: string) => `node_modules/.bin/${name}`;

const browserTests = readdirSync('e2e')
  .filter((file) => file.endsWith('.test.ts'))
  .map((file) => `e2e/${file}`);

/** The longest step by far takes the larger half of the machine. */
const JEST_WORKERS = Math.max(1, Math.ceil(availableParallelism() / 2));

/** Each file of browser tests has a browser and a cloud of its own. */
const BROWSERS = 3;

const STEPS: Step[] = [
  exportWeb,
  {
    name: 'unit tests',
    command: [bin('jest'), '--ci', '--maxWorkers', String(JEST_WORKERS), '--testTimeout', '30000'],
    cores: JEST_WORKERS,
  },
  exportAndroid,
  { name: 'types (Android)', command: [bin('tsc'), '--noEmit', '--project', 'tsconfig.json'] },
  { name: 'types (web)', command: [bin('tsc'), '--noEmit', '--project', 'tsconfig.web.json'] },
  { name: 'format', command: [bin('prettier'), '--check', '--log-level', 'warn', '.'] },
  { name: 'lint', command: [bin('oxlint'), '--deny-warnings'] },
  { name: 'direction of imports', command: [bin('depcruise'), 'src', 'localcloud'] },
  {
    name: 'generated protocol is up to date',
    command: [
      'sh',
      '-c',
      'node scripts/protocol.mjs .cache/protocol && diff --recursive --brief .cache/protocol/velmarin src/protocol/velmarin',
    ],
  },
  {
    name: 'browser tests',
    command: [
      process.execPath,
      '--import',
      'tsx',
      '--test',
      '--test-reporter=spec',
      `--test-concurrency=${BROWSERS}`,
      '--test-force-exit',
      '--test-timeout=120000',
      ...browserTests,
    ],
    after: [exportWeb.name],
    cores: BROWSERS,
  },
];

/** Jest and Node's test runner each end with a summary of their own form. */
function countTests(results: StepResult[]) {
  const output = (name: string) => results.find((result) => result.name === name)?.output ?? '';
  const jest = /^Tests: .*$/m.exec(output('unit tests'))?.[0] ?? '';
  const browser = output('browser tests');
  const number = (text: string, pattern: RegExp) => Number(pattern.exec(text)?.[1] ?? 0);
  return {
    passed: number(jest, /(\d+) passed/) + number(browser, /^\S+ pass (\d+)$/m),
    failed: number(jest, /(\d+) failed/) + number(browser, /^\S+ fail (\d+)$/m),
  };
}

/** npm test [words]: all steps, or those whose name holds one of the words, with what they need. */
export async function main(words: string[]) {
  const isWanted = ({ name }: Step) => words.length === 0 || words.some((word) => name.includes(word));
  const needed = new Set(STEPS.filter(isWanted).flatMap(({ name, after = [] }) => [name, ...after]));
  const results = await runSteps(STEPS.filter(({ name }) => needed.has(name)));
  const failures = results.filter(({ succeeded }) => !succeeded);
  if (failures.length > 0) console.log(`\nFailed: ${failures.map(({ name }) => name).join(', ')}`);
  const { passed, failed } = countTests(results);
  console.log(`\n${passed} passed, ${failed} failed`);
  process.exitCode = failures.length > 0 ? 1 : 0;
}
