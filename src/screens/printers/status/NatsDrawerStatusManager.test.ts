import { makeJob, makePrint, makePrintingStatus, makeStatus } from '../../../printer/model/makers';
import { Status_UserFacingState as UserFacingState } from '../../../protocol/velmarin/devlane/tavocielo/v1/status_pb';
import { createNatsDataStore, type NatsDataState, type NatsDataStore } from '../../../realtime/broadcasts/dataStore';
import type { NatsPrinterSubscriptions } from '../../../realtime/broadcasts/printerSubscriptions';
import { PrinterSubscriptionRegistry, type WantedSubjects } from '../../../realtime/broadcasts/subscriptionRegistry';
import type { NatsBrokerConnection } from '../../../realtime/broker/brokerConnection';
import type { NatsConnectionState } from '../../../realtime/broker/brokerHealth';
import { BACKGROUND_ROTATE_MS, NatsDrawerStatusManager, OWNER_RETRY_MS } from './NatsDrawerStatusManager';
import { OWNER_ATTEMPT_MS } from './PrinterWatch';

/** A broker link, and the printers to which the app listens over it. */
function createLink() {
  let state: NatsConnectionState = 'connected';
  const listeners = new Set<(next: NatsConnectionState) => void>();
  const live = new Map<string, { store: NatsDataStore; subjects: WantedSubjects | undefined }>();
  const lastStatus = new Map<string, NatsDataState['status']>();
  const connection = {
    getConnectionState: () => state,
    onStateChange(listener: (next: NatsConnectionState) => void) {
      listeners.add(listener);
      listener(state);
      return () => listeners.delete(listener);
    },
  } as unknown as NatsBrokerConnection;
  const registry = new PrinterSubscriptionRegistry(5, (_connection, serial, _model, subjects) => {
    const subscription = { store: createNatsDataStore({ status: lastStatus.get(serial) ?? null }), subjects };
    return {
      start: () => live.set(serial, subscription),
      dispose: () => live.delete(serial),
      setSubjects: (next: WantedSubjects | undefined) => Object.assign(subscription, { subjects: next }),
      getDataStore: () => subscription.store,
    } as unknown as NatsPrinterSubscriptions;
  });
  return {
    connection,
    registry,
    live: () => [...live.keys()].sort().join(''),
    subjectsOf: (serial: string) => [...(live.get(serial)?.subjects ?? [])],
    say(serial: string, news: Partial<NatsDataState>) {
      if (news.status) lastStatus.set(serial, news.status);
      live.get(serial)!.store.setState({ connectionState: 'connected', isCaughtUp: true, ...news });
    },
    setState(next: NatsConnectionState) {
      state = next;
      for (const { store } of live.values()) store.setState({ connectionState: next, isCaughtUp: false });
      for (const listener of listeners) listener(next);
    },
  };
}

const printers = (serials: string) => [...serials].map((serial) => ({ serial, model: 'tavocielo' as const }));
/** What is put off to the end of the turn. */
const turn = () => Promise.resolve();

function open(visible: string, soon = (run: () => void) => run()) {
  const link = createLink();
  const manager = new NatsDrawerStatusManager(5, soon);
  manager.setVisible(printers(visible));
  manager.attach(link.connection, link.registry);
  return { ...link, manager, entry: (serial: string) => manager.entries.get(serial) };
}

beforeEach(() => jest.useFakeTimers({ doNotFake: ['queueMicrotask'] }));
afterEach(() => jest.useRealTimers());

it('listens to one row after the other until the status of each is known, and then stays', async () => {
  const { live, say, entry } = open('abcdefgh');
  expect(live()).toBe('abcde');
  for (const serial of 'abcdefgh') {
    say(serial, { status: makeStatus() });
    await turn();
  }
  const stay = live();
  expect(stay).toHaveLength(5);
  expect([...'abcdefgh'].filter((serial) => entry(serial).stale)).toHaveLength(3);
  expect([...'abcdefgh'].every((serial) => entry(serial).phase === 'live')).toBe(true);
  say(stay[0]!, { status: makeStatus() });
  await turn();
  expect(live()).toBe(stay);
});

it('begins with one printer at a time, also when the drawer closes and opens again meanwhile', () => {
  const frames: (() => void)[] = [];
  const { manager, connection, registry, live } = open('abc', (run) => frames.push(run));
  expect(live()).toBe('a');
  manager.suspend();
  manager.attach(connection, registry);
  const heard = Array.from({ length: 4 }, () => {
    frames.shift()?.();
    return live();
  });
  expect(heard).toEqual(['a', 'ab', 'abc', 'abc']);
  expect(frames).toEqual([]);
});

it('asks everybody anew when the drawer opens again, and tells until when the old status held', async () => {
  const { manager, connection, registry, live, say, entry } = open('abcdef');
  for (const serial of 'abcdef') {
    say(serial, { status: makeStatus(), statusUpdatedAt: new Date() });
    await turn();
  }
  jest.advanceTimersByTime(60_000);
  const closedAt = new Date();
  manager.suspend();
  expect(live()).toBe('');
  jest.advanceTimersByTime(60_000);
  expect(entry('f')).toMatchObject({ phase: 'live', stale: true, updatedAt: closedAt });

  manager.attach(connection, registry);
  const first = live();
  say(first[0]!, { status: makeStatus() });
  await turn();
  expect(live()).not.toBe(first);
});

it('leaves an unreachable printer alone until there is a new link', () => {
  const { manager, live, say, entry, setState } = open('abcdef');
  say('a', { status: makeStatus() });
  say('a', { subscriptionError: true });
  expect(entry('a')).toMatchObject({ phase: 'offline', status: null });
  expect(live()).toBe('bcdef');
  manager.setVisible(printers('ab'));
  expect(live()).toBe('bcdef');

  setState('disconnected');
  setState('connected');
  expect(live()).toContain('a');
  expect(entry('a')).toMatchObject({ phase: 'live', stale: true });
});

it.each<[string, Partial<NatsDataState>]>([
  ['has no stream', { streamsMissing: true, connectionState: 'connecting', isCaughtUp: false }],
  ['has never said anything', { isCaughtUp: true }],
])('counts a printer as offline that %s', (_case, news) => {
  const { say, entry } = open('a');
  say('a', news);
  expect(entry('a').phase).toBe('offline');
});

it('says nothing of the printers when the link breaks', () => {
  const { say, entry, setState } = open('ab');
  say('a', { status: makeStatus() });
  setState('disconnected');
  say('a', { connectionState: 'disconnected', subscriptionError: true });
  expect(entry('a')).toMatchObject({ phase: 'live', stale: true });
  expect(entry('b')).toMatchObject({ phase: 'loading', status: null });
});

it('follows a printer that a screen listens to for as long as the screen does', () => {
  const { connection, registry, say, entry } = open('a');
  registry.acquire(connection, 'a', 'tavocielo', { pinned: true });
  say('a', { subscriptionError: true });
  expect(entry('a').phase).toBe('offline');
  say('a', { subscriptionError: false, streamsMissing: true, status: makeStatus() });
  expect(entry('a').phase).toBe('live');
});

it('stays with the printer that a screen listens to anyway', async () => {
  const { connection, registry, live, say, entry } = open('abcdefgh');
  registry.acquire(connection, 'a', 'tavocielo', { pinned: true });
  for (const serial of 'abcdefgh') {
    say(serial, { status: makeStatus() });
    await turn();
  }
  expect(entry('a')).toMatchObject({ phase: 'live', stale: false });
  expect(live()).toHaveLength(5);
});

it('gives hidden printers a place in turn', async () => {
  const { manager, live, say } = open('abcdef');
  for (const serial of 'abcdef') {
    if (live().includes(serial)) say(serial, { status: makeStatus() });
    await turn();
  }
  manager.setBackground(printers('uvwxyz'));
  const heard = new Set<string>();
  for (let step = 0; step < 12; step += 1) {
    const hidden = [...live()].filter((serial) => serial > 'f');
    expect(hidden.length).toBeGreaterThan(0);
    hidden.forEach((serial) => heard.add(serial));
    jest.advanceTimersByTime(BACKGROUND_ROTATE_MS);
  }
  expect([...heard].sort().join('')).toBe('uvwxyz');
  manager.suspend();
  expect(jest.getTimerCount()).toBe(0);
});

const byUser = (username: string, guid = 'job-1') => makeJob({ guid, user: { username } });
const finished = () => makeStatus({ userFacingState: UserFacingState.FINISHED });

describe('the owner of a print', () => {
  const wantsOwner = () => true;

  it('is in the jobs of the printer, which are asked for only until then', () => {
    const { manager, say, entry, subjectsOf } = open('a');
    manager.setOwnerLookup(wantsOwner);
    say('a', { status: makePrintingStatus() });
    expect(subjectsOf('a')).toEqual(['statusUpdated', 'jobsUpdated']);
    say('a', { jobs: [byUser('dana')] });
    expect(entry('a')).toMatchObject({ jobOwner: { jobGuid: 'job-1', username: 'dana' }, ownerMiss: null });
    expect(subjectsOf('a')).toEqual(['statusUpdated']);
  });

  it('is that of the latest print when the printer has finished', () => {
    const { manager, say, entry, subjectsOf } = open('a');
    manager.setOwnerLookup(wantsOwner);
    say('a', { status: finished() });
    expect(subjectsOf('a')).toContain('printHistoryUpdated');
    say('a', { jobs: [byUser('dana', 'latest')] });
    say('a', { printHistory: [makePrint({ jobGuid: 'latest' }), makePrint()] });
    expect(entry('a')).toMatchObject({ finishedJobGuid: 'latest', jobOwner: { username: 'dana' } });
  });

  it('needs no history when the printer was seen finishing, and is nobody when there is none', () => {
    const seen = open('a');
    seen.say('a', { status: makePrintingStatus() });
    seen.say('a', { status: finished() });
    expect(seen.entry('a').finishedJobGuid).toBe('job-1');

    const unseen = open('a');
    unseen.manager.setOwnerLookup(wantsOwner);
    unseen.say('a', { status: finished() });
    unseen.say('a', { printHistory: [] });
    expect(unseen.entry('a').finishedJobGuid).toBe('');
    expect(unseen.subjectsOf('a')).toEqual(['statusUpdated']);
  });

  it('is looked for again after a while', () => {
    const { manager, say, entry, subjectsOf } = open('a');
    manager.setOwnerLookup(wantsOwner);
    say('a', { status: makePrintingStatus() });
    jest.advanceTimersByTime(OWNER_ATTEMPT_MS);
    expect(entry('a').ownerMiss).toBe('job-1');
    say('a', { status: makePrintingStatus() });
    expect(subjectsOf('a')).toEqual(['statusUpdated']);
    jest.advanceTimersByTime(OWNER_RETRY_MS);
    expect(subjectsOf('a')).toContain('jobsUpdated');
    say('a', { jobs: [] });
    expect(subjectsOf('a')).toEqual(['statusUpdated']);

    manager.setOwnerLookup(null);
    expect(entry('a').ownerMiss).toBeNull();
    expect(jest.getTimerCount()).toBe(0);
  });

  it('does not make a printer offline that has no jobs to tell', () => {
    const { manager, say, entry, live, subjectsOf } = open('a');
    manager.setOwnerLookup(wantsOwner);
    say('a', { status: makePrintingStatus() });
    say('a', { streamsMissing: true });
    expect(entry('a')).toMatchObject({ phase: 'live', ownerMiss: 'job-1' });
    expect([live(), subjectsOf('a')]).toEqual(['a', ['statusUpdated']]);
  });
});
