/*
 * Gets a checkout ready to run: it installs the npm packages and the system programs that other
 * scripts ask for. Each program has its own test for being there and its Debian package. What is
 * present is left alone, so repeated calls cost little.
 */
import { execFileSync, spawn } from 'node:child_process';
import { existsSync, statSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

/**
 * Ends with a slash, which the paths put together below rely on.
 */
const root = fileURLToPath(new URL('..', import.meta.url));

const onPath = (...names) =>
  names.some((name) => {
    try {
      // The shell is needed because command is built into it. The name arrives as $0 and is not
      // parsed as shell code.
      execFileSync('sh', ['-c', 'command -v "$0"', name], { stdio: 'ignore' });
      return true;
    } catch {
      // not there
      return false;
    }
  });

/**
 * fc-list also succeeds when no font matches, so its output decides.
 */
const hasAsianFonts = () => onPath('fc-list') && execFileSync('fc-list', [':lang=ja', 'family']).length > 0;

const PROGRAMS = {
  'nats-server': { isThere: () => onPath('nats-server'), debian: 'nats-server' },
  chromium: {
    isThere: () => onPath('chromium-headless-shell'),
    debian: 'chromium-headless-shell',
    hasSubstitute: () => onPath('chromium', 'chromium-browser', 'google-chrome'),
  },
  'asian fonts': { isThere: hasAsianFonts, debian: 'fonts-noto-cjk' },
};

function run(program, args, env = {}) {
  return new Promise((resolve, reject) => {
    const child = spawn(program, args, {
      cwd: root,
      env: { ...process.env, ...env },
      stdio: ['ignore', 'pipe', 'pipe'],
    });
    let output = '';
    // Kept back and shown only as part of the error when the program fails.
    for (const stream of [child.stdout, child.stderr]) stream.on('data', (data) => (output += data));
    child.on('error', reject);
    child.on('exit', (code) => {
      if (code === 0) resolve();
      else reject(new Error(`${output}\n${program} ${args.join(' ')} failed.`));
    });
  });
}

/** Installs the npm packages when they are missing or older than the lock file. */
export async function installPackages() {
  const installed = `${root}node_modules/.package-lock.json`;
  // One second of tolerance: a marker written 0.7 seconds before the lock file still counts as
  // current.
  if (existsSync(installed) && statSync(installed).mtimeMs >= statSync(`${root}package-lock.json`).mtimeMs - 1000)
    return;
  console.log('Installing the npm packages …');
  await run('npm', ['ci', '--no-audit', '--no-fund']);
}

async function installPrograms(names) {
  // Where getuid does not exist, as on Windows, this throws as well.
  if (process.getuid?.() !== 0 || !onPath('apt-get')) throw new Error(`Please install ${names.join(' and ')} first.`);
  const packages = names.map((name) => PROGRAMS[name].debian);
  console.log(`Installing ${packages.join(' and ')} …`);
  const env = { DEBIAN_FRONTEND: 'noninteractive' };
  await run('apt-get', ['update'], env);
  await run('apt-get', ['install', '--yes', '--no-install-recommends', ...packages], env);
}

/** Installs missing system programs where that is possible, else says what to install. */
export async function requirePrograms(names) {
  const missing = names.filter((name) => !PROGRAMS[name].isThere());
  if (missing.length === 0) return;
  try {
    await installPrograms(missing);
  } catch (error) {
    // The failure is passed over only if each missing program has a substitute: an installed
    // Chrome makes up for chromium, nothing for nats-server.
    if (missing.some((name) => !PROGRAMS[name].hasSubstitute?.())) throw error;
  }
}
