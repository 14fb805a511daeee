import NetInfo, { type NetInfoState, NetInfoStateType } from '@react-native-community/netinfo';

export interface NetworkState {
  /** `null` while the platform has not said. */
  connected: boolean | null;
  type: `${NetInfoState['type']}`;
  cellularGeneration: '2g' | '3g' | '4g' | '5g' | null;
  expensive: boolean;
  /** `null` while it is not known. */
  internetReachable: boolean | null;
}

function toNetworkState(state: NetInfoState): NetworkState {
  return {
    connected: state.isConnected,
    type: state.type,
    cellularGeneration: state.type === NetInfoStateType.cellular ? state.details.cellularGeneration : null,
    expensive: state.details?.isConnectionExpensive ?? false,
    internetReachable: state.isInternetReachable,
  };
}

export async function getNetworkState(): Promise<NetworkState> {
  return toNetworkState(await NetInfo.fetch());
}

/** The listener also hears the state at the time of subscribing, as soon as it is known. */
export function subscribeNetwork(listener: (state: NetworkState) => void): () => void {
  return NetInfo.addEventListener((state) => listener(toNetworkState(state)));
}
