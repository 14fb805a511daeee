/** Runs something later, or not at all. Started again, it forgets what it was to run before. */
export class Timer {
  private timeout: ReturnType<typeof setTimeout> | undefined;

  get isRunning(): boolean {
    return this.timeout !== undefined;
  }

  start(ms: number, run: () => void): void {
    this.stop();
    this.timeout = setTimeout(() => {
      this.timeout = undefined;
      run();
    }, ms);
  }

  stop(): void {
    clearTimeout(this.timeout);
    this.timeout = undefined;
  }
}
