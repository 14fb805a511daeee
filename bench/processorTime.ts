import type { Page } from 'playwright-core';

/*
 * What a page costs, in the processor time of its script thread. Other work on the machine delays a page without making
 * it any slower, so clock times say little on a busy one.
 */

interface TraceEvent {
  name: string;
  pid: number;
  tid: number;
  /** microseconds */
  ts: number;
  dur?: number;
  tdur?: number;
  args: { name?: string };
}

const FRAME = 'bench-frame';

/** Counts from now on. The function that it gives says how long the thread has worked since, and how much time passed. */
export async function watchLoad(page: Page) {
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  const read = async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    const busyMs = (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? Number.NaN) * 1000;
    return { busyMs, at: performance.now() };
  };
  const start = await read();
  return async () => {
    const end = await read();
    await session.detach();
    return { busyMs: end.busyMs - start.busyMs, passedMs: end.at - start.at };
  };
}

/** The work of the thread in each frame, in milliseconds, while something goes on. */
export async function workPerFrame(page: Page, activity: () => Promise<void>): Promise<number[]> {
  const browser = page.context().browser()!;
  // A page that has nothing to draw gets no frames. This one asks for every one of them.
  await page.evaluate(`(function nextFrame() {
    performance.mark('${FRAME}');
    performance.clearMarks('${FRAME}');
    requestAnimationFrame(nextFrame);
  })()`);
  await browser.startTracing(page, { categories: ['toplevel', 'blink.user_timing'] });
  await activity();
  const { traceEvents } = JSON.parse(String(await browser.stopTracing())) as { traceEvents: TraceEvent[] };

  const frames = traceEvents.filter(({ name }) => name === FRAME).sort((a, b) => a.ts - b.ts);
  const [first] = frames;
  const tasks = traceEvents
    .filter(({ name, pid, tid }) => name === 'ThreadControllerImpl::RunTask' && pid === first?.pid && tid === first.tid)
    .sort((a, b) => a.ts - b.ts);
  const work: number[] = [];
  let next = 0;
  for (const { ts, dur = 0, tdur = 0 } of tasks) {
    const isFrame = (frames[next]?.ts ?? Infinity) <= ts + dur;
    while ((frames[next]?.ts ?? Infinity) <= ts + dur) next += 1;
    if (isFrame) work.push(0);
    if (work.length > 0) work[work.length - 1]! += tdur / 1000;
  }
  return work;
}

/** Bytes that the page's scripts hold, without what only waits to be collected. */
export async function heapSize(page: Page): Promise<number> {
  const session = await page.context().newCDPSession(page);
  await session.send('HeapProfiler.collectGarbage');
  const { usedSize } = await session.send('Runtime.getHeapUsage');
  await session.detach();
  return usedSize;
}
