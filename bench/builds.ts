import { mkdirSync } from 'node:fs';

import { WEB_EXPORT_FOLDER } from '../e2e/addresses';
import { cacheFolder, exportWeb } from '../scripts/exportApp';
import type { Step } from '../scripts/steps';

const EXPO = 'node_modules/.bin/expo';
const OUTPUT = '.cache/bench';

export const FOLDERS = {
  app: WEB_EXPORT_FOLDER,
  withoutTelemetry: `${OUTPUT}/without-telemetry`,
  emptyApp: `${OUTPUT}/empty-app`,
  page: `${OUTPUT}/page`,
} as const;

const withoutTelemetry: Step = {
  ...exportWeb,
  name: 'build without telemetry',
  command: exportWeb.command.map((word) => (word === WEB_EXPORT_FOLDER ? FOLDERS.withoutTelemetry : word)),
  env: {
    ...exportWeb.env,
    ...cacheFolder('without-telemetry'),
    EXPO_PUBLIC_SENTRY_DSN: '',
    EXPO_PUBLIC_AMPLITUDE_API_KEY: '',
  },
};

const emptyApp: Step = {
  ...exportWeb,
  name: 'build of an empty app',
  command: [
    'sh',
    '-c',
    `cd bench/emptyApp && ../../${EXPO} export --platform web --output-dir ../../${FOLDERS.emptyApp}`,
  ],
  env: { ...exportWeb.env, ...cacheFolder('empty-app') },
};

/** The app's own modules, made by its own bundler, in a page that measures them without any screen. */
const page: Step = {
  ...exportWeb,
  name: 'build of the measuring page',
  command: [
    EXPO,
    'export:embed',
    '--platform',
    'web',
    '--dev',
    'false',
    '--entry-file',
    'bench/page/measures.ts',
    '--bundle-output',
    `${FOLDERS.page}/app.js`,
    '--assets-dest',
    FOLDERS.page,
  ],
  env: { ...exportWeb.env, ...cacheFolder('measuring-page') },
};

export const BUILDS = { app: exportWeb, withoutTelemetry, emptyApp, page };

export function makeFolders() {
  for (const folder of Object.values(FOLDERS)) mkdirSync(folder, { recursive: true });
}
