import { PAIRABLE } from '../localcloud/demoData';
import { expoWithCloud, freePort, SIGN_IN_HINT } from './expoWithCloud';

const APP_PORT = 8081;
const POLL_MS = 250;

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
  console.log('Building the app …');
  const port = await freePort(APP_PORT);
  const urls = await expoWithCloud(['start', '--localhost', '--port', String(port)]);
  const address = `http://localhost:${port}`;
  await appBuilt(address);
  console.log(`
  The app            ${address}
  ${SIGN_IN_HINT}
  A printer to add   ${Object.keys(PAIRABLE)[0]}
  Faults on request  ${urls.control}

  Ctrl-C stops everything.
`);
}
