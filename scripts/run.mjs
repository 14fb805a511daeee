// Every npm command starts here, in plain Node: node scripts/run.mjs <command> [arguments]
// It prepares the machine, then runs scripts/<command>.ts in this same process, so that signals reach it.
import { installPackages, requirePrograms } from './prepare.mjs';

const PROGRAMS = {
  start: ['nats-server'],
  test: ['nats-server', 'chromium'],
  screens: ['nats-server', 'chromium', 'asian fonts'],
  bench: ['nats-server', 'chromium'],
  android: ['nats-server'],
};

const [command] = process.argv.splice(2, 1);
if (!(command in PROGRAMS)) throw new Error(`Known commands: ${Object.keys(PROGRAMS).join(', ')}`);

try {
  await Promise.all([installPackages(), requirePrograms(PROGRAMS[command])]);
} catch (error) {
  console.error(error.message);
  process.exit(1);
}
const { require: requireTypeScript } = await import('tsx/cjs/api');
await requireTypeScript(`./${command}.ts`, import.meta.url).main(process.argv.slice(2));
