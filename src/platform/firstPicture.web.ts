const LATEST_START_MS = 5000;

/** Runs when the app has drawn itself and has time, so that nothing here delays its start. */
export function afterFirstPicture(run: () => void): void {
  let waiting = true;
  const start = () => {
    if (waiting) {
      waiting = false;
      observer.disconnect();
      clearTimeout(latest);
      (globalThis.requestIdleCallback ?? setTimeout)(run);
    }
  };
  const observer = new PerformanceObserver((list) => {
    if (list.getEntriesByName('first-contentful-paint').length > 0) {
      start();
    }
  });
  // A page in a background tab paints nothing.
  const latest = setTimeout(start, LATEST_START_MS);
  observer.observe({ type: 'paint', buffered: true });
}
