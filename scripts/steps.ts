import { spawn, type ChildProcess } from 'node:child_process';
import { availableParallelism } from 'node:os';

export type Step = {
  name: string;
  command: string[];
  env?: Record<string, string>;
  /** Names of the steps that must have succeeded before. */
  after?: string[];
  /** How many processors it keeps busy. */
  cores?: number;
};

export type StepResult = { name: string; succeeded: boolean; output: string };

const running = new Set<ChildProcess>();

/** Ends the steps, and what they have started, together with this process. */
function endStepsAtExit() {
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.once(signal, () => process.exit(1));
  process.once('exit', () => {
    for (const { pid } of running) if (pid) process.kill(-pid, 'SIGTERM');
  });
}

/** A step that hangs ends here, and what it has written is shown. */
const STEP_TIMEOUT_MS = 900_000;
const LAST_OUTPUT_MS = 1000;

function runProgram([program, ...args]: string[], env: Record<string, string> = {}): Promise<StepResult['output']> {
  return new Promise((resolve, reject) => {
    const child = spawn(program!, args, {
      env: { ...process.env, NO_COLOR: '1', ...env },
      stdio: ['ignore', 'pipe', 'pipe'],
      detached: true, // a process group of its own
    });
    running.add(child);
    const limit = setTimeout(() => {
      if (child.pid) process.kill(-child.pid, 'SIGKILL');
    }, STEP_TIMEOUT_MS);
    let output = '';
    for (const stream of [child.stdout, child.stderr]) {
      stream.on('data', (data) => {
        output += String(data);
      });
    }
    child.on('error', reject);
    child.once('exit', (code) => {
      running.delete(child);
      clearTimeout(limit);
      const end = () => {
        clearTimeout(lastOutput);
        child.stdout.destroy();
        child.stderr.destroy();
        if (code === 0) resolve(output);
        else reject(new Error(output));
      };
      // A process that the step has left behind, such as a browser's crash handler, can hold its output open for ever.
      const lastOutput = setTimeout(end, LAST_OUTPUT_MS);
      child.once('close', end);
    });
  });
}

/** Lets work begin in order, as soon as the processors that it needs are free. */
function shareCores(total: number) {
  let free = total;
  const waiting: { cores: number; begin: () => void }[] = [];
  const beginNext = () => {
    while (waiting[0] && waiting[0].cores <= free) {
      const next = waiting.shift()!;
      free -= next.cores;
      next.begin();
    }
  };
  return async <Result>(wanted: number, isUrgent: boolean, work: () => Promise<Result>): Promise<Result> => {
    const cores = Math.min(wanted, total);
    await new Promise<void>((begin) => {
      if (isUrgent) waiting.unshift({ cores, begin });
      else waiting.push({ cores, begin });
      beginNext();
    });
    try {
      return await work();
    } finally {
      free += cores;
      setImmediate(beginNext); // after what waited for this work has joined the queue
    }
  };
}

/**
 * Runs the steps side by side, each as soon as those before it are done, and shows the output of those that fail. No
 * more run at once than the machine has processors for: tests with a time limit would fail for nothing.
 */
export async function runSteps(steps: Step[]): Promise<StepResult[]> {
  endStepsAtExit();
  const results = new Map<string, Promise<StepResult>>();
  const withCores = shareCores(availableParallelism());
  async function run({ name, command, env, after = [], cores = 1 }: Step): Promise<StepResult> {
    const before = await Promise.all(after.map((earlier) => results.get(earlier)!));
    if (before.some(({ succeeded }) => !succeeded)) {
      console.log(`- ${name}: not run`);
      return { name, succeeded: false, output: '' };
    }
    let startedAt = 0;
    const seconds = () => `${((performance.now() - startedAt) / 1000).toFixed(1)} s`;
    try {
      // what had to wait for another step already must not wait for all the rest
      const output = await withCores(cores, after.length > 0, () => {
        startedAt = performance.now();
        return runProgram(command, env);
      });
      console.log(`✓ ${name} (${seconds()})`);
      return { name, succeeded: true, output };
    } catch (error) {
      const output = error instanceof Error ? error.message : String(error);
      console.log(`✗ ${name} (${seconds()})\n\n${output}\n`);
      return { name, succeeded: false, output };
    }
  }
  for (const step of steps) results.set(step.name, run(step));
  return Promise.all(results.values());
}
