import { mkdirSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { E2E_CLOUD_URLS, PHONE_EXPORT_FOLDER, WEB_EXPORT_FOLDER } from '../e2e/addresses';
import { localCloudSettings } from './appSettings';
import type { Step } from './steps';

/** A folder for the bundler's caches: two exports that run side by side must not share one. */
export function cacheFolder(name: string): Record<string, string> {
  const folder = join(tmpdir(), `tavo-mobile-${name}`);
  mkdirSync(folder, { recursive: true });
  return { TMPDIR: folder };
}

const CORES = 2;

function exportStep(name: string, platform: 'web' | 'android', outputFolder: string, options: string[] = []): Step {
  return {
    name,
    command: [
      'node_modules/.bin/expo',
      'export',
      '--platform',
      platform,
      '--output-dir',
      outputFolder,
      '--max-workers',
      String(CORES),
      ...options,
    ],
    cores: CORES,
    env: {
      ...localCloudSettings(E2E_CLOUD_URLS),
      ...cacheFolder(platform),
      CI: '1',
      EXPO_PUBLIC_WITH_GALLERY: String(platform === 'web'),
    },
  };
}

export const exportWeb = exportStep('browser build', 'web', WEB_EXPORT_FOLDER);
/** As scripts, which the phone tests run, where a phone gets what its engine made of them. */
export const exportAndroid = exportStep('Android build', 'android', PHONE_EXPORT_FOLDER, [
  '--no-bytecode',
  '--no-minify',
]);
