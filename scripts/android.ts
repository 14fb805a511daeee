import { spawn } from 'node:child_process';
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { expoWithCloud, SIGN_IN_HINT } from './expoWithCloud';

/** Builds the phone app and starts it on a connected phone or an emulator, with the local cloud behind it. */
export async function main(args: string[]) {
  const sdk = process.env.ANDROID_HOME ?? process.env.ANDROID_SDK_ROOT;
  if (!sdk || !existsSync(sdk)) {
    console.error('Please install the Android SDK and set ANDROID_HOME to its folder first.');
    process.exitCode = 1;
    return;
  }
  const urls = await expoWithCloud(['run:android', ...args]);
  console.log(`  ${SIGN_IN_HINT}`);
  // the phone finds the cloud under the address that this machine uses
  const port = `tcp:${new URL(urls.api).port}`;
  spawn(join(sdk, 'platform-tools/adb'), ['wait-for-device', 'reverse', port, port], { stdio: 'inherit' }).on(
    'error',
    (error) => console.error(`The phone cannot reach the local cloud: ${error.message}`),
  );
}
