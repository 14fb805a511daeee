import { hasPassed } from '../../lib/hasPassed';
import { Timer } from '../../lib/timer';
import type { NetworkState } from '../../platform/network';
import { natsLog } from '../../telemetry/appLog';
import type { BrokerEnvironment } from './brokerEnvironment';
import type { BrokerHealth } from './brokerHealth';

const BACKGROUND_GRACE_MS = 15_000;
const NETWORK_CHANGE_DEBOUNCE_MS = 1000;

interface Link {
  /** The old connection still drains. Whoever ended it sees to the next one. */
  readonly isClosing: boolean;
  connect(): Promise<void>;
  checkConnection(): Promise<void>;
  close(link?: 'dead'): Promise<void>;
}

/**
 * Decides when to connect again: later after each failure, and anew when the user comes back or the phone changes its
 * network. A phone in the pocket holds no connection open.
 */
export class Reconnects {
  /** How many were scheduled since the last success. */
  count = 0;
  /** Null until the phone has said. */
  hasNetwork: boolean | null = null;
  private networkType: string | null = null;
  private leftAt = 0;
  private readonly retry = new Timer();
  private readonly backgroundGrace = new Timer();
  private readonly networkDebounce = new Timer();
  private stopWatching: (() => void)[] | null = null;
  private isStopped = false;

  constructor(
    private readonly phone: BrokerEnvironment,
    private readonly health: BrokerHealth,
    private readonly link: Link,
  ) {}

  watchPhone(): void {
    this.stopWatching ??= [
      this.phone.onAppStateChange((state) => {
        if (this.isStopped) return;
        if (state === 'background') this.leave();
        if (state === 'active') this.comeBack();
      }),
      this.phone.onNetworkChange((change) => {
        if (!this.isStopped) this.changeNetwork(change);
      }),
    ];
  }

  stop(): void {
    this.isStopped = true;
    for (const stop of this.stopWatching ?? []) stop();
    for (const timer of [this.retry, this.backgroundGrace, this.networkDebounce]) timer.stop();
  }

  /** After a pause that grows from one failure to the next. */
  schedule(): void {
    if (this.isStopped) return;
    this.count += 1;
    const delayMs = this.phone.reconnectBackoff.delay(this.count);
    natsLog.log(`Retry #${this.count} in ${Math.round(delayMs / 1000)}s`);
    this.retry.start(delayMs, async () => {
      await this.link.connect();
      if (this.health.current.state === 'connected') this.count = 0;
    });
  }

  /** At once, and as if nothing had failed before. */
  now(): Promise<void> {
    this.retry.stop();
    this.count = 0;
    return this.link.connect();
  }

  /** When the connection has ended by itself. In the background the user's return connects. */
  scheduleIfSeen(): void {
    if (this.isActive() && !this.retry.isRunning) this.schedule();
  }

  /** Phones run no timers in the background. What arrives there comes all the same, and ends the grace in their place. */
  noteArrival(): void {
    if (this.backgroundGrace.isRunning && hasPassed(BACKGROUND_GRACE_MS, this.leftAt)) void this.letGo();
  }

  private isActive(): boolean {
    return this.phone.appState() === 'active';
  }

  private leave(): void {
    this.retry.stop();
    this.health.forgetFailures();
    this.leftAt = Date.now();
    this.backgroundGrace.start(BACKGROUND_GRACE_MS, () => void this.letGo());
  }

  private async letGo(): Promise<void> {
    this.backgroundGrace.stop();
    this.retry.stop();
    await this.link.close();
    // The app can come back while the old connection still drains, and then leaves the connect to us.
    if (this.isStopped || !this.health.isDown || this.retry.isRunning || !this.isActive()) return;
    natsLog.log('Foreground return landed mid-drain — scheduling the lost reconnect');
    this.schedule();
  }

  private comeBack(): void {
    const isGraceRunning = this.backgroundGrace.isRunning;
    this.backgroundGrace.stop();
    if (isGraceRunning && this.health.current.state === 'connected') {
      if (!hasPassed(BACKGROUND_GRACE_MS, this.leftAt)) {
        void this.link.checkConnection();
        return;
      }
      // Nothing has arrived, and the grace can have ended hours ago.
      void this.link.close('dead');
    }
    if (this.health.current.state !== 'connected' && !this.link.isClosing) void this.now();
  }

  private changeNetwork({ connected, type }: Pick<NetworkState, 'connected' | 'type'>): void {
    const hadNetwork = this.hasNetwork;
    const previousType = this.networkType;
    this.hasNetwork = connected;
    if (connected === false) this.health.blameNetwork();
    // The socket tells nothing of a lost network, and may or may not have outlived it.
    if ((connected === false || hadNetwork === false) && this.isActive()) void this.link.checkConnection();
    if (!connected) return;
    this.networkType = type;
    if (!hadNetwork && this.health.isDown) {
      this.startOver();
    } else if (previousType !== null && type !== previousType) {
      this.networkDebounce.start(NETWORK_CHANGE_DEBOUNCE_MS, async () => {
        // The socket of the old network is dead even where it still looks open.
        await this.link.close('dead');
        this.startOver();
      });
    }
  }

  /** Of another network past failures say nothing. In the background the user's return connects. */
  private startOver(): void {
    if (!this.isActive()) return;
    this.count = 0;
    this.schedule();
  }
}
