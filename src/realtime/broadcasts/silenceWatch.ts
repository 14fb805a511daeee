import { hasPassed } from '../../lib/hasPassed';

const CHECK_INTERVAL_MS = 20_000;

/** Calls `ask` again and again while nothing has been heard. Hearing something costs constant time. */
export class SilenceWatch {
  private timer: ReturnType<typeof setInterval> | null = null;
  private lastHeardAt = 0;

  start(ask: () => void): void {
    this.stop();
    this.heard();
    this.timer = setInterval(() => {
      if (hasPassed(CHECK_INTERVAL_MS, this.lastHeardAt)) ask();
    }, CHECK_INTERVAL_MS);
  }

  heard(): void {
    this.lastHeardAt = Date.now();
  }

  stop(): void {
    if (this.timer) clearInterval(this.timer);
    this.timer = null;
  }
}
