import { createPersistedStore } from '../../platform/persistedStore';

/** The name of a printer that somebody took away while the user looked at it, until he has read so. */
export const unreadGonePrinter = createPersistedStore<string | null>({
  whose: 'user',
  key: 'gonePrinter',
  initial: null,
  parse: (name) => name,
  serialise: (name) => name,
});
