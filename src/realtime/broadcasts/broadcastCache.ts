import type { NatsBroadcastFields } from './dataStore';

type CachedBroadcasts = Partial<NatsBroadcastFields>;

/** What each printer last said, so that a new data store of the same printer starts from it. */
const cache = new Map<string, CachedBroadcasts>();

export function getCachedBroadcasts(natsSerial: string): CachedBroadcasts | undefined {
  return cache.get(natsSerial);
}

export function updateCachedBroadcasts(natsSerial: string, update: CachedBroadcasts): void {
  cache.set(natsSerial, { ...cache.get(natsSerial), ...update });
}

export function clearNatsBroadcastCache(): void {
  cache.clear();
}
