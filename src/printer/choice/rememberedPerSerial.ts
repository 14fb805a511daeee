import { createPersistedStore, useHydrated, usePersistedValue } from '../../platform/persistedStore';

type RememberedValues = Readonly<Record<string, string>>;

/** Nobody inherits from it: a serial comes from outside, and can be the name of what every other object has. */
const valuesOf = (values: RememberedValues): RememberedValues =>
  Object.assign(Object.create(null) as RememberedValues, values);

/** A text for each printer that is remembered on the device. `accept` turns stored values down that are no good. */
export function createRememberedPerSerialStore(
  key: string,
  accept: (value: unknown) => value is string = isNonEmptyText,
) {
  const store = createPersistedStore<RememberedValues>({
    whose: 'user',
    key,
    initial: valuesOf({}),
    parse: (text) => acceptedValues(JSON.parse(text), accept),
    serialise: (values) => JSON.stringify(values),
  });
  return {
    init: store.init,
    reset: store.reset,
    get: (serial: string): string | null => store.getState().value[serial] ?? null,
    /** An empty or absent value forgets the printer's. */
    remember(serial: string, value: string | null | undefined): void {
      void store.update((values) => withValue(values, serial, value || null));
    },
    useValue: (serial: string | null | undefined): string | null =>
      usePersistedValue(store, (values) => (serial ? (values[serial] ?? null) : null)),
    useAll: (): RememberedValues => usePersistedValue(store),
    useHydrated: (): boolean => useHydrated(store),
  };
}

function isNonEmptyText(value: unknown): value is string {
  return typeof value === 'string' && value !== '';
}

function acceptedValues(stored: unknown, accept: (value: unknown) => value is string): RememberedValues {
  if (typeof stored !== 'object' || stored === null || Array.isArray(stored)) return valuesOf({});
  const accepted = Object.entries(stored).filter((entry): entry is [string, string] => accept(entry[1]));
  return valuesOf(Object.fromEntries(accepted));
}

function withValue(values: RememberedValues, serial: string, value: string | null): RememberedValues {
  if ((values[serial] ?? null) === value) return values;
  const { [serial]: _previous, ...others } = values;
  return valuesOf(value === null ? others : { ...others, [serial]: value });
}
