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
  tdur?: number;
  args: { src_func?: string };
}

/** Who asks the script thread for the next frame. */
const FRAME_REQUEST = 'ScheduledActionSendBeginMainFrame';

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
  await page.evaluate('(function nextFrame() { requestAnimationFrame(nextFrame); })()');
  await browser.startTracing(page, { categories: ['toplevel'] });
  await activity();
  const { traceEvents } = JSON.parse(String(await browser.stopTracing())) as { traceEvents: TraceEvent[] };

  const tasks = traceEvents.filter(({ name }) => name === 'ThreadControllerImpl::RunTask').sort((a, b) => a.ts - b.ts);
  const isFrame = ({ args }: TraceEvent) => args.src_func === FRAME_REQUEST;
  const first = tasks.find(isFrame);
  if (!first) throw new Error('The browser does not tell of its frames');
  const work: number[] = [];
  for (const task of tasks) {
    if (task.pid !== first.pid || task.tid !== first.tid) continue;
    if (isFrame(task)) work.push(0);
    if (work.length > 0) work[work.length - 1]! += (task.tdur ?? 0) / 1000;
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
