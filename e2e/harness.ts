import { execFileSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { createServer } from 'node:http';
import { extname, join } from 'node:path';
import { chromium, type BrowserContextOptions, type Page } from 'playwright-core';
import { startLocalCloud, type LocalCloudOptions } from '../localcloud/localCloud';
import { CLOUD_HOST, WEB_EXPORT_FOLDER } from './addresses';
import { SEEN_FLAGS } from './seenFlags';
import { LATEST_MS } from './steps';

const TYPES: Record<string, string> = {
  '.html': 'text/html',
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.json': 'application/json',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.svg': 'image/svg+xml',
  '.ttf': 'font/ttf',
  '.wasm': 'application/wasm',
};

const PHONE: BrowserContextOptions = {
  viewport: { width: 390, height: 844 },
  deviceScaleFactor: 2,
  hasTouch: true,
  locale: 'en-GB',
  timezoneId: 'Europe/Berlin',
};

export interface PageOptions extends BrowserContextOptions {
  /** Nothing is stored, and so the welcome pages come first, and the app guide after the sign-in. */
  isFirstStart?: boolean;
  /** Runs before the app's own scripts. */
  prepare?: (page: Page) => Promise<unknown>;
}

/** Chromium says this at each normal end of a broker connection. */
const EXPECTED_ERROR = /Received a broken close frame containing a reserved status code/;

/** Serves the exported app; every path without a file of its own is the app's page. */
export async function serveApp(folder = WEB_EXPORT_FOLDER) {
  if (!existsSync(join(folder, 'index.html'))) throw new Error('The app is not built: npm test -- browser');
  const server = createServer(async (request, response) => {
    const { pathname } = new URL(request.url ?? '/', 'http://app');
    const file = pathname.includes('..') || !extname(pathname) ? '/index.html' : decodeURIComponent(pathname);
    try {
      const bytes = await readFile(join(folder, file));
      // names of built files change with their content, so browsers may keep them
      if (file !== '/index.html') response.setHeader('Cache-Control', 'max-age=31536000, immutable');
      response.setHeader('Content-Type', TYPES[extname(file)] ?? 'application/octet-stream').end(bytes);
    } catch {
      // a missing icon of the page is no error of the app
      response.writeHead(pathname === '/favicon.ico' ? 204 : 404).end();
    }
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  const address = server.address();
  const port = typeof address === 'object' && address ? address.port : 0;
  const close = () => {
    server.close();
    server.closeAllConnections();
  };
  return { url: `http://localhost:${port}`, close };
}

/** The browser without a window of its own, where it is installed: it opens a page with a third of the work. */
export const chromiumPath = () =>
  execFileSync('sh', [
    '-c',
    'command -v chromium-headless-shell || command -v chromium || command -v chromium-browser || command -v google-chrome',
  ])
    .toString()
    .trim();

/** Lets Chromium take video from a machine that has only itself to talk to. */
export const LOOPBACK_VIDEO = ['--allow-loopback-in-peer-connection', '--disable-features=WebRtcHideLocalIpsWithMdns'];

export type AppUnderTest = Awaited<ReturnType<typeof startApp>>;

/** A local cloud, the exported app, and a browser that reaches these two and nothing else. */
export async function startApp({
  folder,
  browserArgs = [],
  ...options
}: LocalCloudOptions & { folder?: string; browserArgs?: string[] } = {}) {
  const app = await serveApp(folder);
  const cloud = await startLocalCloud(options);
  const cloudAddress = new URL(cloud.urls.api).host;
  const browser = await chromium.launch({
    executablePath: chromiumPath(),
    args: [
      '--no-sandbox',
      '--font-render-hinting=none', // letters as wide as on a phone
      // Less work, where several browsers share the processors. A page of a journey ends before optimized code would pay;
      // whoever measures names the folder, and gets the whole engine.
      ...(folder ? [] : ['--js-flags=--single-threaded,--no-opt,--no-maglev,--sparkplug']),
      `--host-resolver-rules=MAP ${CLOUD_HOST} ${cloudAddress},MAP *.${CLOUD_HOST} ${cloudAddress},MAP * ~NOTFOUND,EXCLUDE localhost`,
      ...browserArgs,
    ],
  });

  /** A page of phone size where nobody has signed in yet. Its console errors are collected. */
  async function openPage(path = '/', { isFirstStart = false, prepare, ...options }: PageOptions = {}) {
    const seen = Object.entries(SEEN_FLAGS).map(([name, value]) => ({ name, value }));
    const url = new URL(path, app.url);
    // an empty page, from which a test goes on to the app, has no origin of its own
    const origin = url.origin === 'null' ? app.url : url.origin;
    const origins = isFirstStart ? [] : [{ origin, localStorage: seen }];
    const context = await browser.newContext({ ...PHONE, storageState: { cookies: [], origins }, ...options });
    context.setDefaultTimeout(LATEST_MS);
    const page = await context.newPage();
    const errors: string[] = [];
    page.on('pageerror', (error) => errors.push(String(error)));
    page.on('console', (message) => {
      if (message.type() === 'error' && !EXPECTED_ERROR.test(message.text())) errors.push(message.text());
    });
    // the compiler of these tests names functions by a helper that the page does not have
    await page.addInitScript('globalThis.__name = (named) => named');
    // the headless browser has it, but never tells there that the network went
    await page.addInitScript('delete Navigator.prototype.connection');
    // what a push says would cover what the journey presses
    if (!options.permissions?.includes('notifications'))
      await page.addInitScript(`Object.defineProperty(Notification, 'permission', { value: 'denied' })`);
    await prepare?.(page);
    await page.goto(url.href);
    return { page, errors };
  }

  return {
    cloud,
    url: app.url,
    openPage,
    async stop() {
      await browser.close();
      app.close();
      await cloud.stop();
    },
  };
}
