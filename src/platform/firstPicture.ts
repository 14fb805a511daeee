/** A start that drags on has no picture to delay, and may need to be reported. */
const LATEST_START_MS = 5000;

let waiting: (() => void)[] | null = [];
let latestStart: ReturnType<typeof setTimeout> | undefined;

/** Runs when the app has drawn its first screen and has time, so that nothing here delays its start. */
export function afterFirstPicture(run: () => void): void {
  if (!waiting) {
    whenIdle(run);
    return;
  }
  waiting.push(run);
  latestStart ??= setTimeout(firstPictureIsDrawn, LATEST_START_MS);
}

/** Called by the app with its first screen; a loading screen is none. */
export function firstPictureIsDrawn(): void {
  clearTimeout(latestStart);
  const runs = waiting ?? [];
  waiting = null;
  runs.forEach(whenIdle);
}

function whenIdle(run: () => void): void {
  // Not every browser tells when it is idle.
  if (typeof requestIdleCallback === 'undefined') {
    setTimeout(run);
  } else {
    requestIdleCallback(run, { timeout: LATEST_START_MS });
  }
}
