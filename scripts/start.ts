import { spawn } from 'node:child_process';
import { createServer } from 'node:net';
import { DEMO_SIGN_IN } from '../localcloud/demoData';
import { startLocalCloud, type LocalCloud } from '../localcloud/localCloud';
import { localCloudSettings } from './appSettings';

const CLOUD_PORT = 4800;
const APP_PORT = 8081;
const EXPO = 'node_modules/expo/bin/cli';
const POLL_MS = 250;

/** The wanted port, or any free one when it is taken. */
async function freePort(wanted: number): Promise<number> {
  const tryPort = (port: number) =>
    new Promise<number>((resolve, reject) => {
      const server = createServer().once('error', reject);
      server.listen(port, () => {
        const address = server.address();
        server.close(() => resolve(typeof address === 'object' && address ? address.port : port));
      });
    });
  return tryPort(wanted).catch(() => tryPort(0));
}

async function reply(address: string): Promise<string | null> {
  try {
    return await (await fetch(address)).text();
  } catch {
    // the server is not listening yet
    return null;
  }
}

/** Resolves when the page and its script have been built, so that the first visit does not wait for them. */
async function appBuilt(address: string) {
  let page = await reply(address);
  while (page === null) {
    await new Promise((resolve) => setTimeout(resolve, POLL_MS));
    page = await reply(address);
  }
  const script = /<script src="([^"]+)"/.exec(page)?.[1]?.replaceAll('&amp;', '&');
  if (script) await reply(new URL(script, address).href);
}

/** The local cloud, its printers, and the app in the browser, until Ctrl-C. */
export async function main() {
  let cloud: LocalCloud | null = null;
  let isStopping = false;
  const stop = async (code: number) => {
    if (isStopping) return;
    isStopping = true;
    app?.kill('SIGTERM');
    await cloud?.stop();
    process.exit(code);
  };
  let app: ReturnType<typeof spawn> | null = null;
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(signal, () => void stop(0));

  cloud = await startLocalCloud({ port: await freePort(CLOUD_PORT) });
  const appPort = await freePort(APP_PORT);
  const address = `http://localhost:${appPort}`;
  console.log('Building the app …');
  app = spawn(process.execPath, [EXPO, 'start', '--localhost', '--port', String(appPort)], {
    env: { ...process.env, ...localCloudSettings(cloud.urls) },
    stdio: ['ignore', 'inherit', 'inherit'],
  });
  app.on('exit', (code) => void stop(code ?? 1));
  await appBuilt(address);
  console.log(`
  The app            ${address}
  Sign in            ${DEMO_SIGN_IN.username} / ${DEMO_SIGN_IN.password}
  Faults on request  ${cloud.urls.control}

  Ctrl-C stops everything.
`);
}
