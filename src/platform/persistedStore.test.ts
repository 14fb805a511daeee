/*
 * Checks how a persisted store joins changes made in memory with what storage holds: before
 * hydration, with two stores on one storage, when reads or writes fail, and across a reset. All
 * but the last test use a storage made of a map, whose reads wait for answerReads, so that a test
 * decides what happens while one is pending; several replace that read with one that answers by
 * itself. The last test goes through the app's own storage to see what a sign-out leaves.
 */
import { createPersistedStore } from './persistedStore';
import { clearAllStorage, type PlainStorage, storage as deviceStorage } from './storage';

/** Keeps its values and answers reads only when told to. */
function makeStorage(stored: Record<string, string> = {}) {
  const values = new Map(Object.entries(stored));
  const reads: (() => void)[] = [];
  const storage: PlainStorage = {
    getItemAsync: (key) => {
      // Looked up when the read is asked for, not when it is answered, so an answer can be older
      // than a write or a clearing in between.
      const value = values.get(key) ?? null;
      return new Promise((resolve) => reads.push(() => resolve(value)));
    },
    setItemAsync: async (key, value) => void values.set(key, value),
    deleteItemAsync: async (key) => void values.delete(key),
  };
  // Taking the reads out of the list answers each one once; a read asked for later waits for the
  // next call.
  const answerReads = () => reads.splice(0).forEach((answer) => answer());
  return { storage, values, answerReads };
}

function makeStore(storage: PlainStorage) {
  return createPersistedStore<string[]>({
    whose: 'user',
    key: 'names',
    initial: [],
    parse: (text) => JSON.parse(text) as string[],
    serialise: (names) => (names.length > 0 ? JSON.stringify(names) : null),
    storage,
  });
}

/**
 * Changes are functions of the current names, not finished lists, so the same change can be
 * applied to another starting point, such as the stored list.
 */
const add = (name: string) => (names: string[]) => (names.includes(name) ? names : [...names, name]);
const remove = (name: string) => (names: string[]) => names.filter((other) => other !== name);

it('merges changes made before hydration into what was stored', async () => {
  const { storage, values, answerReads } = makeStorage({ names: '["a","b"]' });
  const store = makeStore(storage);
  // On the initial [] these give ['c'], as there is no 'a' to remove yet. On the stored ['a','b']
  // they give ['b','c'], so the early removal must be remembered although it changed nothing at
  // first.
  const changes = [store.update(add('c')), store.update(remove('a'))];
  expect(store.getState()).toEqual({ value: ['c'], hydrated: false });
  answerReads();
  await Promise.all(changes);
  expect(store.getState()).toEqual({ value: ['b', 'c'], hydrated: true });
  expect(values.get('names')).toBe('["b","c"]');
});

it('keeps what another tab has stored since it was read, and does not follow it', async () => {
  const { storage, values } = makeStorage({ names: '["a"]' });
  storage.getItemAsync = async (key) => values.get(key) ?? null;
  const [here, there] = [makeStore(storage), makeStore(storage)];
  await Promise.all([here.init(), there.init()]);
  // Storage goes from a to a,b, then a,b,c, then b,c. In memory, the first store sees its own
  // change alone and goes from a to a,c.
  await there.update(add('b'));
  await here.update(add('c'));
  await there.update(remove('a'));
  expect(values.get('names')).toBe('["b","c"]');
  expect(here.getState().value).toEqual(['a', 'c']);
});

it('writes a change that storage did not take together with the next one', async () => {
  const { storage, values } = makeStorage();
  storage.getItemAsync = async (key) => values.get(key) ?? null;
  const store = makeStore(storage);
  await store.init();
  // Just one write fails, and the update still resolves. The next write succeeds and has to carry
  // both names.
  jest.spyOn(storage, 'setItemAsync').mockRejectedValueOnce(new Error('full'));
  await store.update(add('a'));
  expect(values.size).toBe(0);
  await store.update(add('b'));
  expect(values.get('names')).toBe('["a","b"]');
});

it('writes nothing over what it could not read', async () => {
  const { storage, values } = makeStorage({ names: '["a"]' });
  storage.getItemAsync = async (key) => values.get(key) ?? null;
  // Just the first read fails. Taking that for an empty storage would write ["b"] and lose 'a';
  // the expected result needs a later read that succeeds.
  jest.spyOn(storage, 'getItemAsync').mockRejectedValueOnce(new Error('busy'));
  await makeStore(storage).update(add('b'));
  expect(values.get('names')).toBe('["a","b"]');
});

it('takes a whole new value as it is, whatever arrives from storage later', async () => {
  const { storage, values, answerReads } = makeStorage({ names: '["a"]' });
  const store = makeStore(storage);
  const hydration = store.init();
  // Awaited while the read is still unanswered, so setting a whole value must not wait for
  // hydration, or the test would hang here.
  await store.set(['z']);
  answerReads();
  await hydration;
  expect(store.getState()).toEqual({ value: ['z'], hydrated: true });
  expect(values.get('names')).toBe('["z"]');
});

it("does not fill the next user's store from a read begun before the reset", async () => {
  const { storage, values, answerReads } = makeStorage({ names: '["his"]' });
  const store = makeStore(storage);
  const first = store.init();
  // The first read already holds the old list, while the second finds cleared storage. Both are
  // answered together, and the first must not count although its answer arrives after the reset.
  store.reset();
  values.clear();
  const second = store.init();
  answerReads();
  await Promise.all([first, second]);
  expect(store.getState()).toEqual({ value: [], hydrated: true });
});

it('drops a write that waits when the store is reset', async () => {
  const { storage, values, answerReads } = makeStorage();
  const store = makeStore(storage);
  const hydration = store.init();
  answerReads();
  await hydration;
  const change = store.update(add('his'));
  // Follows the update at once, before its write has reached storage. The promise of the dropped
  // update must still settle, or the next line would never finish.
  store.reset();
  await change;
  expect(values.size).toBe(0);
});

it('reads unreadable text as nothing stored, and ignores failing writes', async () => {
  const { storage, answerReads } = makeStorage({ names: '{' });
  // Both directions fail here: '{' is not valid JSON, so parsing throws, and each write is
  // rejected. The update must still resolve and keep 'a' in memory.
  storage.setItemAsync = () => Promise.reject(new Error('full'));
  const store = makeStore(storage);
  const change = store.update(add('a'));
  answerReads();
  await change;
  expect(store.getState()).toEqual({ value: ['a'], hydrated: true });
});

it.each([
  ['user', 'as new', null],
  ['phone', 'chosen', 'chosen'],
] as const)("what is the %s's is %s after a sign-out", async (whose, inMemory, onDevice) => {
  const asIs = (text: string) => text;
  const store = createPersistedStore({ whose, key: 'choice', initial: 'as new', parse: asIs, serialise: asIs });
  await store.set('chosen');
  // Clearing comes first, so that init after the reset reads what has survived: nothing for
  // 'user', which falls back to the initial value, and 'chosen' for 'phone'.
  await clearAllStorage();
  store.reset();
  await store.init();
  expect(store.getState().value).toBe(inMemory);
  expect(await deviceStorage.getItemAsync('choice')).toBe(onDevice);
});
