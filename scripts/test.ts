import { mkdirSync, readdirSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { E2E_CLOUD_URLS, WEB_EXPORT_FOLDER } from '../e2e/addresses';
import { localCloudSettings } from './appSettings';
import { runSteps, type Step, type StepResult } from './steps';

const bin = (name: string) => `node_modules/.bin/${name}`;

/** A folder for the bundler's caches: two exports that run side by side must not share one. */
function cacheFolder(name: string): Record<string, string> {
  const folder = join(tmpdir(), `tavo-mobile-${name}`);
  mkdirSync(folder, { recursive: true });
  return { TMPDIR: folder };
}

function exportStep(platform: 'web' | 'android', outputFolder: string): Step {
  return {
    name: platform === 'web' ? 'browser build' : 'Android bundle',
    command: [bin('expo'), 'export', '--platform', platform, '--output-dir', outputFolder],
    env: { ...localCloudSettings(E2E_CLOUD_URLS), ...cacheFolder(platform), CI: '1' },
  };
}

const browserTests = readdirSync('e2e').filter((file) => file.endsWith('.test.ts')).map((file) => `e2e/${file}`);

const STEPS: Step[] = [
  exportStep('web', WEB_EXPORT_FOLDER),
  exportStep('android', '.cache/android-bundle'),
  { name: 'unit tests', command: [bin('jest'), '--ci'] },
  { name: 'types for Android', command: [bin('tsc'), '--noEmit', '--project', 'tsconfig.json'] },
  { name: 'types for the browser', command: [bin('tsc'), '--noEmit', '--project', 'tsconfig.web.json'] },
  { name: 'lint', command: [bin('oxlint'), '--deny-warnings'] },
  { name: 'direction of imports', command: [bin('depcruise'), 'src', 'localcloud'] },
  {
    name: 'generated protocol is up to date',
    command: [
      'sh', '-c',
      'node scripts/protocol.mjs .cache/protocol && diff --recursive --brief .cache/protocol/velmarin src/protocol/velmarin',
    ],
  },
  {
    name: 'browser tests',
    command: [process.execPath, '--import', 'tsx', '--test', '--test-reporter=spec', ...browserTests],
    after: ['browser build'],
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
