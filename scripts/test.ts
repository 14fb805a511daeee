import { readdirSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { exportAndroid, exportWeb } from './exportApp';
import { runSteps, type Step, type StepResult } from './steps';

const bin = (name: string) => `node_modules/.bin/${name}`;

/** Fingers rest between their taps, as those of users do: three phones need less than two processors. */
const PHONES = 3;
const CORES_FOR_PHONES = 2;
/** These try all screens one after the other, and take as long as all other journeys of the browser together. */
const EVERY_SCREEN = /doubleTap|everyScreen/;
const BROWSERS_ON_EVERY_SCREEN = 4;
const CORES_FOR_EVERY_SCREEN = 2;
const BROWSERS = 4;
/**
 * Few: those that start together all compile the same files. But two at least: a single one is Jest's own process, which
 * does not end before the last timer that a test has left.
 */
const JEST_WORKERS = Math.max(2, availableParallelism() - BROWSERS - CORES_FOR_PHONES);

interface JourneyOptions {
  atOnce: number;
  cores?: number;
  isWanted?: (file: string) => boolean;
}

/** The journeys in one folder, each file with an app and a cloud of its own. */
function journeys(
  name: string,
  folder: string,
  build: Step,
  { atOnce, cores = atOnce, isWanted = () => true }: JourneyOptions,
): Step {
  const files = readdirSync(folder).filter((file) => file.endsWith('.test.ts') && isWanted(file));
  return {
    name,
    command: [
      process.execPath,
      '--require',
      'tsx/cjs', // starts sooner than the loader that also knows ES modules
      '--test',
      '--test-reporter=spec',
      `--test-concurrency=${atOnce}`,
      '--test-force-exit',
      '--test-timeout=540000',
      ...files.map((file) => `${folder}/${file}`),
    ],
    after: [build.name],
    cores,
  };
}

/** By the native compiler, on one thread: several check many types twice. The older one is there for other tools. */
const types = (name: string, project: string): Step => ({
  name,
  command: ['node_modules/@typescript/native/bin/tsc', '--noEmit', '--singleThreaded', '--project', project],
});

const STEPS: Step[] = [
  exportWeb,
  exportAndroid,
  types('types', 'tsconfig.json'),
  types('types (phone)', 'tsconfig.phone.json'),
  types('types (web)', 'tsconfig.web.json'),
  { name: 'format', command: [bin('prettier'), '--check', '--log-level', 'warn', '.'] },
  { name: 'lint', command: [bin('oxlint'), '--deny-warnings'] },
  { name: 'file names', command: [process.execPath, 'scripts/fileNames.mjs'] },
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
    name: 'unit tests',
    command: [
      process.execPath,
      '--max-semi-space-size=32', // its workers take this over, and spend less time on collecting garbage
      bin('jest'),
      '--ci',
      '--maxWorkers',
      String(JEST_WORKERS),
      '--testTimeout',
      '30000',
    ],
    cores: JEST_WORKERS,
  },
  journeys('phone tests', 'phone', exportAndroid, { atOnce: PHONES, cores: CORES_FOR_PHONES }),
  journeys('browser tests of every screen', 'e2e', exportWeb, {
    atOnce: BROWSERS_ON_EVERY_SCREEN,
    cores: CORES_FOR_EVERY_SCREEN,
    isWanted: (file) => EVERY_SCREEN.test(file),
  }),
  journeys('browser tests', 'e2e', exportWeb, { atOnce: BROWSERS, isWanted: (file) => !EVERY_SCREEN.test(file) }),
];

/** Jest and Node's test runner each end with a summary of their own form. */
function countTests(results: StepResult[]) {
  const count = (word: 'pass' | 'fail') => {
    const summary = new RegExp(`^Tests: .*?(\\d+) ${word}ed|^\\S+ ${word} (\\d+)$`, 'm');
    return results.reduce((sum, { output }) => {
      const [, jest, node] = summary.exec(output) ?? [];
      return sum + Number(jest ?? node ?? 0);
    }, 0);
  };
  return { passed: count('pass'), failed: count('fail') };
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
