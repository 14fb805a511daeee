import { Timer } from '../../lib/timer';
import type { NatsDataStore } from './dataStore';

const GRACE_MS = 4000;

/** After a failure a printer has some seconds to be heard from, before it is shown as out of reach. */
export class FailureGrace {
  private timer: Timer | null = null;

  constructor(
    private readonly store: NatsDataStore,
    private readonly checkLink: () => Promise<void>,
  ) {}

  begin(): void {
    if (this.timer || this.store.getState().subscriptionError) return;
    this.timer = new Timer();
    this.timer.start(GRACE_MS, () => void this.giveUp());
  }

  /** A dead link is as silent as a printer without power, but says nothing of the printer. */
  async giveUp(): Promise<void> {
    const { timer } = this;
    if (!timer) return;
    await this.checkLink();
    if (this.timer !== timer) return;
    this.cancel();
    this.store.setState({ subscriptionError: true });
  }

  cancel(): void {
    this.timer?.stop();
    this.timer = null;
  }
}
