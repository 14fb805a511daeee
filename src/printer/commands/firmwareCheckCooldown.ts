import { useEffect, useReducer } from 'react';

import { hasPassed } from '../../lib/hasPassed';
import {
  createPersistedStore,
  type PersistedStore,
  useHydrated,
  usePersistedValue,
} from '../../platform/persistedStore';

export const FIRMWARE_CHECK_COOLDOWN_MS = 86_400_000;

type CheckTimeStore = PersistedStore<number | null>;

/** When the user last looked for new firmware, a store for each printer; null when that is too long ago to matter. */
const checkTimes = new Map<string, CheckTimeStore>();

function checkTimeOf(serial: string): CheckTimeStore {
  const known = checkTimes.get(serial);
  if (known) return known;
  const store = createPersistedStore<number | null>({
    whose: 'user',
    key: `firmwareCheckAt:${serial}`,
    initial: null,
    parse(text) {
      const checkedAt = Number(text);
      return isFirmwareCheckCoolingDown(checkedAt) ? checkedAt : null;
    },
    serialise: (checkedAt) => (checkedAt === null ? null : String(checkedAt)),
  });
  checkTimes.set(serial, store);
  return store;
}

function isFirmwareCheckCoolingDown(checkedAt: number | null): boolean {
  return checkedAt !== null && !hasPassed(FIRMWARE_CHECK_COOLDOWN_MS, checkedAt);
}

/** Whether the user may look for new firmware again. Only a check that worked is marked. */
export function useFirmwareCheckCooldown(serial: string) {
  const store = checkTimeOf(serial);
  const checkedAt = usePersistedValue(store);
  const isLoaded = useHydrated(store);
  const [, drawAgain] = useReducer((count: number) => count + 1, 0);

  useEffect(() => void store.init(), [store]);
  useEffect(() => {
    if (checkedAt === null) return undefined;
    const restMs = Math.max(0, checkedAt + FIRMWARE_CHECK_COOLDOWN_MS - Date.now());
    const timer = setTimeout(drawAgain, restMs);
    return () => clearTimeout(timer);
  }, [checkedAt]);

  const isCoolingDown = isFirmwareCheckCoolingDown(checkedAt);
  return {
    canCheck: isLoaded && !isCoolingDown,
    /** A check has worked not long ago. */
    isCoolingDown,
    markChecked() {
      if (isLoaded) void store.set(Date.now());
    },
  };
}

export function resetFirmwareCheckCooldownStore(): void {
  checkTimes.forEach((store) => store.reset());
  checkTimes.clear();
}
