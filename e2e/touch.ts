import type { CDPSession, Locator, Page } from 'playwright-core';

export type Point = readonly [x: number, y: number];

/** The points of a straight way, without its beginning. */
export const line = ([x1, y1]: Point, [x2, y2]: Point, steps: number): Point[] =>
  Array.from({ length: steps }, (_, step) => {
    const share = (step + 1) / steps;
    return [x1 + share * (x2 - x1), y1 + share * (y2 - y1)];
  });

/** The middle of a control, as soon as a finger can press it there: a window that has just opened does not answer yet. */
export async function placeOf(control: Locator, timeout?: number): Promise<Point> {
  for (;;) {
    await control.tap({ trial: true, timeout });
    const box = await control.boundingBox({ timeout });
    // it may go again in between
    if (box) return [box.x + box.width / 2, box.y + box.height / 2];
  }
}

/** A tap that came at this time, however busy the machine is. */
export async function tapAt(finger: CDPSession, [x, y]: Point, atMs: number) {
  const timestamp = atMs / 1000;
  await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x, y }], timestamp });
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp });
}

/** A finger on the screen. Each of its steps ends when the page has drawn what came of it. */
export async function putFinger(page: Page, from: Point) {
  const session = await page.context().newCDPSession(page);
  const send = async (type: 'touchStart' | 'touchMove' | 'touchEnd' | 'touchCancel', points: Point[]) => {
    await session.send('Input.dispatchTouchEvent', { type, touchPoints: points.map(([x, y]) => ({ x, y })) });
    await page.evaluate(() => new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(drawn))));
  };
  const end = async (type: 'touchEnd' | 'touchCancel') => {
    await send(type, []);
    await session.detach();
  };
  await send('touchStart', [from]);
  return {
    async move(...points: Point[]) {
      for (const point of points) await send('touchMove', [point]);
    },
    lift: () => end('touchEnd'),
    /** The system takes the touch away, as for a call. */
    cancel: () => end('touchCancel'),
  };
}

export async function swipe(page: Page, from: Point, to: Point, steps = 10) {
  const finger = await putFinger(page, from);
  await finger.move(...line(from, to, steps));
  await finger.lift();
}
