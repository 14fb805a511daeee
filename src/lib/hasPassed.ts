/** Whether so much time has passed since then. Where the clock was set back nobody knows, and it counts as passed. */
export function hasPassed(ms: number, since: number, now: number = Date.now()): boolean {
  const passedMs = now - since;
  return !(passedMs >= 0 && passedMs < ms);
}
