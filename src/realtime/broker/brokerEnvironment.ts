import { wsconnect, type ConnectionOptions, type NatsConnection } from '@nats-io/nats-core';
import { AppState } from 'react-native';

import { subscribeNetwork, type NetworkState } from '../../platform/network';
import { clearSentinelCreds, getNatsAuthenticator, type BrokerLogin } from './brokerCredentials';

/** What the broker connection takes from the outside world; tests hand in their own. */
export interface BrokerEnvironment {
  authenticate(username: string): Promise<BrokerLogin>;
  forgetCredentials(): void;
  open(options: ConnectionOptions): Promise<NatsConnection>;
  appState(): string;
  onAppStateChange(listener: (state: string) => void): () => void;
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
};
