import { mkdirSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { E2E_CLOUD_URLS, WEB_EXPORT_FOLDER } from '../e2e/addresses';
import { localCloudSettings } from './appSettings';
import type { Step } from './steps';

/** A folder for the bundler's caches: two exports that run side by side must not share one. */
export function cacheFolder(name: string): Record<string, string> {
  const folder = join(tmpdir(), `tavo-mobile-${name}`);
  mkdirSync(folder, { recursive: true });
  return { TMPDIR: folder };
}

const CORES = 2;

function exportStep(platform: 'web' | 'android', outputFolder: string): Step {
  return {
    name: platform === 'web' ? 'browser build' : 'Android bundle',
    command: [
      'node_modules/.bin/expo',
      'export',
      '--platform',
      platform,
      '--output-dir',
      outputFolder,
      '--max-workers',
      String(CORES),
    ],
    cores: CORES,
    env: { ...localCloudSettings(E2E_CLOUD_URLS), ...cacheFolder(platform), CI: '1' },
  };
}

export const exportWeb = exportStep('web', WEB_EXPORT_FOLDER);
export const exportAndroid = exportStep('android', '.cache/android-bundle');
