/*
 * Runs Expo against a local cloud and ties the lives of the two together. The cloud starts first,
 * since its addresses go into Expo's environment. Signals and Expo's exit lead to one stop
 * function, which ends both and then this process.
 */
import { spawn } from 'node:child_process';
import { createServer } from 'node:net';
import { DEMO_SIGN_IN } from '../localcloud/demoData';
import { startLocalCloud, type LocalCloud } from '../localcloud/localCloud';
import { localCloudSettings } from './appSettings';

const EXPO = 'node_modules/expo/bin/cli';
const CLOUD_PORT = 4800;

/** The wanted port, or any free one when it is taken. */
export async function freePort(wanted: number): Promise<number> {
  const tryPort = (port: number) =>
    new Promise<number>((resolve, reject) => {
      const server = createServer().once('error', reject);
      // Port 0 lets the system choose, so the real number is read from the server before it
      // closes. The promise waits for the close, so the caller can listen there.
      server.listen(port, () => {
        const address = server.address();
        server.close(() => resolve(typeof address === 'object' && address ? address.port : port));
      });
    });
  return tryPort(wanted).catch(() => tryPort(0));
}

/** Runs an Expo command for an app that talks to the local cloud. Either ends with the other, or with Ctrl-C. */
export async function expoWithCloud(args: string[]): Promise<LocalCloud['urls']> {
  let cloud: LocalCloud | null = null;
  let expo: ReturnType<typeof spawn> | null = null;
  let isStopping = false;
  const stop = async (code: number) => {
    // Killing Expo raises its exit event, which calls stop again; the first call's exit code
    // counts.
    if (isStopping) return;
    isStopping = true;
    expo?.kill('SIGTERM');
    await cloud?.stop();
    process.exit(code);
  };
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(signal, () => void stop(0));

  cloud = await startLocalCloud({ port: await freePort(CLOUD_PORT) });
  expo = spawn(process.execPath, [EXPO, ...args], {
    env: { ...process.env, ...localCloudSettings(cloud.urls) },
    stdio: ['ignore', 'inherit', 'inherit'],
  });
  expo.on('exit', (code) => void stop(code ?? 1));
  return cloud.urls;
}

export const SIGN_IN_HINT = `Sign in            ${DEMO_SIGN_IN.username} / ${DEMO_SIGN_IN.password}`;
