const LATEST_START_MS = 5000;

/** Runs when the app has drawn itself and has time, so that nothing here delays its start. */
export function afterFirstPicture(run: () => void): void {
  requestIdleCallback(run, { timeout: LATEST_START_MS });
}
