import { spawn } from 'node:child_process';
import { existsSync } from 'node:fs';

/** Builds the phone app and starts it on a connected phone or an emulator. Settings come from .env. */
export async function main(args: string[]) {
  const sdk = process.env.ANDROID_HOME ?? process.env.ANDROID_SDK_ROOT;
  if (!sdk || !existsSync(sdk)) {
    console.error('Please install the Android SDK and set ANDROID_HOME to its folder first.');
    process.exitCode = 1;
    return;
  }
  const expo = spawn(process.execPath, ['node_modules/expo/bin/cli', 'run:android', ...args], { stdio: 'inherit' });
  expo.on('exit', (code) => {
    process.exitCode = code ?? 1;
  });
}
