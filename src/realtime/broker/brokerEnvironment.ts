import { wsconnect, type ConnectionOptions, type NatsConnection } from '@nats-io/nats-core';
import { AppState } from 'react-native';

import { RetryOptions } from '../../lib/retry';
import { subscribeNetwork, type NetworkState } from '../../platform/network';
import { clearSentinelCreds, getNatsAuthenticator, type BrokerLogin } from './brokerCredentials';

/** What the broker connection takes from the outside world; tests hand in their own. */
export interface BrokerEnvironment {
  authenticate(username: string): Promise<BrokerLogin>;
  forgetCredentials(): void;
  open(options: ConnectionOptions): Promise<NatsConnection>;
  appState(): string;
  onAppStateChange(listener: (state: string) => void): () => void;
  /** How long it waits before each further attempt. */
  reconnectBackoff: RetryOptions;
  onNetworkChange(listener: (change: Pick<NetworkState, 'connected' | 'type'>) => void): () => void;
}

export const deviceEnvironment: BrokerEnvironment = {
  authenticate: getNatsAuthenticator,
  forgetCredentials: clearSentinelCreds,
  open: wsconnect,
  appState: () => AppState.currentState,
  onAppStateChange(listener) {
    const subscription = AppState.addEventListener('change', listener);
    return () => subscription.remove();
  },
  onNetworkChange: subscribeNetwork,
  reconnectBackoff: new RetryOptions({ delayFactorMs: 500, maxDelayMs: 60_000 }),
};
