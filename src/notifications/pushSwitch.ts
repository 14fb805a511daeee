import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';

import { createPersistedStore, usePersistedValue } from '../platform/persistedStore';
import { storage } from '../platform/storage';
import { loadPushToken } from '../session/tokenStore';

const CHOICE_KEY = 'pushNotificationsEnabled';

/** Whether the user wants pushes. Null until he has said so: the first registration then switches them on. */
export const pushChoice = createPersistedStore<boolean | null>({
  whose: 'user',
  initial: null,
  async load() {
    try {
      const stored = await storage.getItemAsync(CHOICE_KEY);
      if (stored !== null) return stored === 'true';
      return (await loadPushToken()) === null ? null : true;
    } catch {
      return false; // he may have switched them off
    }
  },
  save: (isOn) => storage.setItemAsync(CHOICE_KEY, JSON.stringify(isOn)),
});

/** What keeps pushes away that the user wants: the system does not permit them, or no registration has succeeded. */
const obstacle = createStore<{ isThere: boolean }>(() => ({ isThere: false }));

export const setPushObstacle = (isThere: boolean) => obstacle.setState({ isThere });

export function useArePushesOn(): boolean {
  const isWanted = usePersistedValue(pushChoice) === true;
  return !useStore(obstacle, ({ isThere }) => isThere) && isWanted;
}
