import { createPersistedStore } from '../../platform/persistedStore';
import { storage } from '../../platform/storage';

const KEY = 'unreadGonePrinter';
/** Here earlier builds left the bare name, which can be any text: so the record has a key of its own. */
const NAME_KEY = 'gonePrinter';

export interface GonePrinter {
  /** Null where only the name was stored: then nobody knows whether the printer is listed again. */
  serial: string | null;
  name: string;
}

/** A printer that somebody took away while the user looked at it, until he has read so. */
export const unreadGonePrinter = createPersistedStore<GonePrinter | null>({
  whose: 'user',
  initial: null,
  async load() {
    const [record, name] = await Promise.all([storage.getItemAsync(KEY), storage.getItemAsync(NAME_KEY)]);
    if (record !== null) return JSON.parse(record) as GonePrinter;
    return name === null ? null : { serial: null, name };
  },
  save: (printer) =>
    Promise.all([
      printer ? storage.setItemAsync(KEY, JSON.stringify(printer)) : storage.deleteItemAsync(KEY),
      storage.deleteItemAsync(NAME_KEY),
    ]),
});
