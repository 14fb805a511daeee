import assert from 'node:assert/strict';
import { after, before, beforeEach, test } from 'node:test';
import type { Page } from 'playwright-core';
import { startApp, type AppUnderTest } from './harness';
import { settle } from './steps';
import { line, placeOf, type Point, putFinger, swipe, tapAt } from './touch';

let app: AppUnderTest;
let page: Page;
before(async () => {
  app = await startApp();
});
after(() => app.stop());
beforeEach(async () => {
  await page?.context().close();
  ({ page } = await app.openPage('/?gallery=pager'));
  await page.getByTestId('left-title').waitFor({ state: 'attached' });
});

const leftOf = (testId: string) =>
  page.getByTestId(testId).evaluate((element) => Math.round(element.getBoundingClientRect().left));

const isInFront = (name: string) =>
  document.querySelector(`[data-testid=${name}-list]`)?.getBoundingClientRect().left === 0;
/** Waits until the pane lies in the middle of the screen. */
const seePane = (name: string) => page.waitForFunction(isInFront, name);

test('a pane follows the finger; a flick, however quick, turns to the next one, and half a swipe taken back to none', async () => {
  const finger = await putFinger(page, [300, 400]);
  await finger.move([240, 425]);
  assert.equal(await leftOf('middle-list'), -60);
  await finger.move(...line([240, 425], [120, 600], 4));
  assert.equal(await leftOf('middle-list'), -180);
  await finger.move(...line([120, 600], [230, 400], 4));
  await finger.lift();
  await seePane('middle');

  await swipe(page, [300, 400], [200, 430], 2);
  await seePane('right');
  await swipe(page, [300, 400], [100, 400]);
  await seePane('right');
  await swipe(page, [100, 400], [300, 400]);
  await seePane('middle');
});

test('what a finger scrolls moves no pane, neither a list nor one that lies on its side', async () => {
  const finger = await putFinger(page, [300, 110]);
  for (const point of line([300, 110], [100, 110], 10)) {
    await finger.move(point);
    assert.equal(await leftOf('middle-list'), 0);
  }
  await finger.lift();
  assert.ok((await page.getByTestId('tiles').evaluate((list) => list.scrollLeft)) > 100);

  await swipe(page, [200, 600], [150, 300]);
  assert.equal(await leftOf('middle-list'), 0);
  assert.ok((await page.getByTestId('middle-list').evaluate((list) => list.scrollTop)) > 200);
});

test('a drag that begins on a button never presses it, and the next press counts', async () => {
  // the last pane comes back from every drag to the left, with the button under the finger
  await page.getByTestId('main-tab-2').click();
  await seePane('right');
  const button = (await page.getByTestId('right-5').boundingBox())!;
  const [x, y] = [button.x + 200, button.y + 20];
  await swipe(page, [x, y], [x - 60, y]);
  await page.mouse.move(x, y);
  await page.mouse.down();
  await page.mouse.move(x - 60, y, { steps: 5 });
  await page.mouse.up();
  const finger = await putFinger(page, [x, y]);
  await finger.move(...line([x, y], [x - 60, y], 5));
  await finger.cancel();
  await seePane('right');
  await page.getByTestId('right-5').click();
  assert.equal(await page.getByTestId('right-title').innerText(), 'right 1: 1');
});

test('what is not in front is out of reach', async () => {
  const reachable = () =>
    page.evaluate(() =>
      ['left-1', 'middle-1', 'right-1', 'main-tab-1', 'drawer-press'].filter(
        (id) => document.querySelector(`[data-testid="${id}"]`)?.closest('[inert]') === null,
      ),
    );
  assert.deepEqual(await reachable(), ['middle-1', 'main-tab-1']);
  await page.getByTestId('main-tab-0').click();
  await seePane('left');
  assert.deepEqual(await reachable(), ['left-1', 'main-tab-1']);
  await swipe(page, [50, 400], [250, 400]);
  await page.getByTestId('drawer-press').click();
  assert.deepEqual(await reachable(), ['drawer-press']);
});

test('whoever taps a tab while the drawer still closes, and goes on tapping, gets there', async () => {
  const tab = await placeOf(page.getByTestId('main-tab-2'));
  const finger = await page.context().newCDPSession(page);
  let atMs = Date.now();
  const tap = (place: Point) => {
    atMs = Math.max(Date.now(), atMs + 300);
    return tapAt(finger, place, atMs);
  };
  const getsThere = async () => {
    await page.getByTestId('main-tab-0').click();
    await seePane('left');
    await swipe(page, [50, 400], [250, 400]);
    const next = await placeOf(page.getByTestId('drawer-next'));
    await settle(page); // what has just come answers no tap
    await tap(next);
    await tap(tab); // before the drawer has closed, however quick that is
    const isThere = () => page.evaluate(isInFront, 'right');
    for (let taps = 0; taps < 8 && !(await isThere()); taps += 1) {
      await page.waitForFunction((ms) => Date.now() >= ms, atMs + 300);
      await tap(tab);
    }
    return isThere();
  };
  // The first tap can begin on one tab and end on another, as the tabs still move: then it takes a pause.
  for (let tries = 1; !(await getsThere()); tries += 1) assert.ok(tries < 4);
});

test('the drawer lives on when the panes start anew, and these wait until it has closed', async () => {
  await page.getByTestId('main-tab-0').click();
  await seePane('left');
  await page.getByTestId('left-1').click();
  await swipe(page, [50, 400], [250, 400]);
  await page.getByTestId('drawer-press').click();

  // a finger that takes hold of the closing drawer and lets it go again must not keep the panes waiting
  await page.getByTestId('drawer-next').click();
  await swipe(page, [200, 400], [150, 400]);
  await seePane('middle');
  await page.getByTestId('left-title').getByText('left 2: 0').waitFor({ state: 'attached' });
  assert.equal(await page.getByTestId('drawer-title').innerText(), 'Drawer: 1');
});
