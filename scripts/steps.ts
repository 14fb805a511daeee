import { spawn } from 'node:child_process';

export type Step = {
  name: string;
  command: string[];
  env?: Record<string, string>;
  /** Names of the steps that must have succeeded before. */
  after?: string[];
};

export type StepResult = { name: string; succeeded: boolean; output: string };

function runProgram([program, ...args]: string[], env: Record<string, string> = {}): Promise<StepResult['output']> {
  return new Promise((resolve, reject) => {
    const child = spawn(program!, args, {
      env: { ...process.env, NO_COLOR: '1', ...env },
      stdio: ['ignore', 'pipe', 'pipe'],
    });
    let output = '';
    for (const stream of [child.stdout, child.stderr]) {
      stream.on('data', (data) => {
        output += String(data);
      });
    }
    child.on('error', reject);
    child.on('close', (code) => (code === 0 ? resolve(output) : reject(new Error(output))));
  });
}

/** Runs the steps side by side, each as soon as those before it are done, and shows the output of those that fail. */
export async function runSteps(steps: Step[]): Promise<StepResult[]> {
  const running = new Map<string, Promise<StepResult>>();
  async function run({ name, command, env, after = [] }: Step): Promise<StepResult> {
    const before = await Promise.all(after.map((earlier) => running.get(earlier)!));
    if (before.some(({ succeeded }) => !succeeded)) {
      console.log(`- ${name}: not run`);
      return { name, succeeded: false, output: '' };
    }
    const startedAt = performance.now();
    const seconds = () => `${((performance.now() - startedAt) / 1000).toFixed(1)} s`;
    try {
      const output = await runProgram(command, env);
      console.log(`✓ ${name} (${seconds()})`);
      return { name, succeeded: true, output };
    } catch (error) {
      const output = error instanceof Error ? error.message : String(error);
      console.log(`✗ ${name} (${seconds()})\n\n${output}\n`);
      return { name, succeeded: false, output };
    }
  }
  for (const step of steps) running.set(step.name, run(step));
  return Promise.all(running.values());
}
