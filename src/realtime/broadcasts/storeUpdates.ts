import { Timer } from '../../lib/timer';
import { updateCachedBroadcasts } from './broadcastCache';
import type { NatsBroadcastFields, NatsDataStore } from './dataStore';

/** A burst of messages becomes one store change: the retained values of a printer arrive all at once. */
export class StoreUpdates {
  private pending: Partial<NatsBroadcastFields> | null = null;
  private readonly timer = new Timer();
  private isStopped = false;

  constructor(
    private readonly store: NatsDataStore,
    private readonly natsSerial: string,
  ) {}

  add(update: Partial<NatsBroadcastFields>): void {
    if (this.isStopped) return;
    this.pending = Object.assign(this.pending ?? {}, update);
    if (!this.timer.isRunning) this.timer.start(0, () => this.flush());
  }

  flush(): void {
    this.timer.stop();
    const update = this.pending;
    this.pending = null;
    if (!update) return;
    this.store.setState(update);
    updateCachedBroadcasts(this.natsSerial, update);
  }

  /** From now on nothing is shown or remembered: the user may have signed out. */
  stop(): void {
    this.isStopped = true;
    this.pending = null;
    this.timer.stop();
  }
}
