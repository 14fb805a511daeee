import { useMemo } from 'react';

import { createPersistedStore, useHydrated, usePersistedValue } from '../../platform/persistedStore';

/** The serials that the user does not want to see, in the order in which he hid them. */
const hiddenPrinters = createPersistedStore<readonly string[]>({
  whose: 'user',
  key: 'hiddenPrinterSerials',
  initial: [],
  parse(text) {
    const stored: unknown = JSON.parse(text);
    return Array.isArray(stored) ? stored.filter((serial) => typeof serial === 'string') : [];
  },
  serialise: (serials) => JSON.stringify(serials),
});

export const initHiddenPrintersStore = hiddenPrinters.init;
export const resetHiddenPrintersStore = hiddenPrinters.reset;

export function useHiddenPrinters(): ReadonlySet<string> {
  const serials = usePersistedValue(hiddenPrinters);
  return useMemo(() => new Set(serials), [serials]);
}

export function useHiddenPrintersHydrated(): boolean {
  return useHydrated(hiddenPrinters);
}

/** Ends when the change is stored. */
export function setHiddenPrinters(serials: readonly string[], hidden: boolean): Promise<void> {
  return hiddenPrinters.update((current) => {
    const changed = new Set(serials.filter((serial) => current.includes(serial) !== hidden));
    if (changed.size === 0) return current;
    return hidden ? [...current, ...changed] : current.filter((serial) => !changed.has(serial));
  });
}

export function toggleHiddenPrinter(serial: string): Promise<void> {
  return setHiddenPrinters([serial], !hiddenPrinters.getState().value.includes(serial));
}
