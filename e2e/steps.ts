import type { Page } from 'playwright-core';
import { DEMO_SIGN_IN } from '../localcloud/demoData';

/** An account that has two of the demo printers, and sees nothing of the others. */
export const GUEST = { username: 'guest', password: 'guest-guest' };

export async function signIn(page: Page, { username, password } = DEMO_SIGN_IN) {
  await page.getByTestId('username-input').fill(username);
  await page.getByTestId('password-input').fill(password);
  await page.getByTestId('sign-in-button').click();
}

/** The page registers by one call and listens by another, in any order. What is pushed before it listens is lost. */
export async function signInForPushes(page: Page, user?: typeof GUEST) {
  await Promise.all([page.waitForResponse(/\/pushes\//), signIn(page, user)]);
}

export async function signOut(page: Page) {
  await page.getByTestId('account-button').click();
  await page.getByTestId('logout-button').click();
  await page.getByTestId('confirmation-confirm').click();
  await page.getByTestId('sign-in-button').waitFor();
}

export async function choosePrinter(page: Page, serial: string) {
  await page.getByTestId('printer-name').click();
  await page.getByTestId(`printer-list-item-${serial}`).click();
}

/** The printer that the screen shows, by its name. */
export const seePrinter = (page: Page, name: string) =>
  page.getByTestId('printer-name').getByText(name, { exact: true }).waitFor();

/** What the screen says that the printer does. */
export const seeStatus = (page: Page, status: string) =>
  page.getByTestId('printer-status').getByText(status, { exact: true }).waitFor();

/** Resolves when nothing on the page has changed for a moment. */
export function settle(page: Page, quietMs = 500) {
  return page.evaluate(
    (ms) =>
      new Promise<void>((resolve) => {
        const finish = () => {
          observer.disconnect();
          resolve();
        };
        let quiet = setTimeout(finish, ms);
        const observer = new MutationObserver(() => {
          clearTimeout(quiet);
          quiet = setTimeout(finish, ms);
        });
        observer.observe(document, { subtree: true, childList: true, characterData: true });
      }),
    quietMs,
  );
}

type PrintCommand = 'start' | 'pause' | 'resume' | 'abort';

/** Presses a button for the print, and confirms where the app asks. */
export async function commandPrint(page: Page, command: PrintCommand) {
  await page.getByTestId(`printer-controls-${command}`).click();
  if (command === 'pause' || command === 'abort') await page.getByTestId('confirmation-confirm').click();
}

/** On a busy machine even the first page takes half a minute. */
export const LATEST_MS = 60_000;

/** For what happens in the local cloud. */
export async function until(holds: () => boolean) {
  const end = Date.now() + LATEST_MS;
  while (!holds()) {
    if (Date.now() > end) throw new Error(`It never came: ${holds}`);
    await new Promise((resolve) => setTimeout(resolve, 10));
  }
}

/** Keeps calls of the page on their way, such as "PUT /my/invites/", until the function that this gives lets them go. */
export async function holdCalls(page: Page, call: string) {
  const [method, path] = call.split(' ') as [string, string];
  let letGo = () => {};
  const isFree = new Promise<void>((resolve) => (letGo = resolve));
  await page.route(
    ({ pathname }) => pathname.includes(path),
    async (route) => {
      if (route.request().method() === method) await isFree;
      await route.continue();
    },
  );
  return letGo;
}

const STOP_WITHIN_MS = 50;

/** Stops the app's clock, which `page.clock.install()` has given it. It then goes on by `page.clock.runFor` alone. */
export async function stopClock(page: Page) {
  // a busy machine is late for a near moment
  for (let withinMs = STOP_WITHIN_MS; ; withinMs *= 2) {
    const now = await page.evaluate(() => Date.now());
    const isLate = await page.clock.pauseAt(now + withinMs).then(
      () => false,
      () => true,
    );
    if (!isLate) return;
    if (withinMs > LATEST_MS) throw new Error('The clock does not stop');
  }
}
