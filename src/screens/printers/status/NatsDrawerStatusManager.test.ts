/*
 * Drives NatsDrawerStatusManager through a real PrinterSubscriptionRegistry whose subscriptions
 * are fakes, so that each test plays the broker. A test opens a link with some visible printers,
 * puts news into the stores of those that are listened to, and reads the entries the manager makes
 * of it. The registry has five places, and much of what is checked is who gets one and when it is
 * passed on. Timers are faked, so waiting times are stepped through by hand.
 */
import { makeJob, makePhysicalStatus, makePrint, makePrintingStatus, makeStatus } from '../../../printer/model/makers';
import { BuildPlatformState } from '../../../protocol/velmarin/devlane/shared/v1/build_platform_state_pb';
import { PrintStatusType } from '../../../protocol/velmarin/devlane/shared/v1/print_status_types_pb';
import { Status_UserFacingState as UserFacingState } from '../../../protocol/velmarin/devlane/tavocielo/v1/status_pb';
import { createNatsDataStore, type NatsDataState, type NatsDataStore } from '../../../realtime/broadcasts/dataStore';
import type { NatsPrinterSubscriptions, WantedSubjects } from '../../../realtime/broadcasts/printerSubscriptions';
import { PrinterSubscriptionRegistry } from '../../../realtime/broadcasts/subscriptionRegistry';
import type { NatsBrokerConnection } from '../../../realtime/broker/brokerConnection';
import type { NatsConnectionState } from '../../../realtime/broker/brokerHealth';
import { NatsDrawerStatusManager, OWNER_RETRY_MS } from './NatsDrawerStatusManager';
import { TURN_MS } from './printerTurns';
import { OWNER_ATTEMPT_MS, PATIENCE_MS } from './PrinterWatch';

/** A broker link, and the printers to which the app listens over it. */
function createLink() {
  let state: NatsConnectionState = 'connected';
  const listeners = new Set<(next: NatsConnectionState) => void>();
  const live = new Map<string, { store: NatsDataStore; subjects: WantedSubjects | undefined }>();
  // Outlives the subscriptions: a printer that is listened to again starts with the status it last
  // told.
  const lastStatus = new Map<string, NatsDataState['status']>();
  const connection = {
    getConnectionState: () => state,
    // The listener hears the present state at once, not only the next change.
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
      setSubjects(next: WantedSubjects | undefined) {
        // Asking for the same subjects again changes nothing. Different ones take back isCaughtUp,
        // because the answer to them is still due.
        if (String([...(next ?? [])]) === String([...(subscription.subjects ?? [])])) return;
        subscription.subjects = next;
        subscription.store.setState({ isCaughtUp: false });
      },
      getDataStore: () => subscription.store,
    } as unknown as NatsPrinterSubscriptions;
  });
  return {
    connection,
    registry,
    // Serials are single letters here, so the printers being heard read as one sorted word such as
    // 'abcde'.
    live: () => [...live.keys()].sort().join(''),
    subjectsOf: (serial: string) => [...(live.get(serial)?.subjects ?? [])],
    // Works only for a printer that is being listened to; for others the lookup finds no store and
    // throws. News counts as complete unless it says otherwise, as its own fields are spread last.
    say(serial: string, news: Partial<NatsDataState>) {
      if (news.status) lastStatus.set(serial, news.status);
      live.get(serial)!.store.setState({ connectionState: 'connected', isCaughtUp: true, ...news });
    },
    setState(next: NatsConnectionState) {
      state = next;
      // The stores change before the listeners are told, so whoever reacts to the link finds them
      // in the new state already.
      for (const { store } of live.values()) store.setState({ connectionState: next, isCaughtUp: false });
      for (const listener of listeners) listener(next);
    },
  };
}

const printers = (serials: string) => [...serials].map((serial) => ({ serial, model: 'tavocielo' as const }));
/** What is put off to the end of the turn. */
const turn = () => Promise.resolve();

/**
 * By default whatever is put off to a later frame runs at once, so all free places are filled by
 * the time this returns. Tests that care about frames pass their own function.
 */
function open(visible: string, soon = (run: () => void) => run(), onRefused = () => {}) {
  const link = createLink();
  const manager = new NatsDrawerStatusManager(5, soon, onRefused);
  manager.setVisible(printers(visible));
  manager.attach(link.connection, link.registry);
  return { ...link, manager, entry: (serial: string) => manager.entries.get(serial) };
}

// Microtasks stay real, as the tests await them for what the manager does at the end of a turn.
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
  // Eight printers share five places, so three have been let go. Their status is still shown as
  // live but no longer kept up to date.
  expect([...'abcdefgh'].filter((serial) => entry(serial).stale)).toHaveLength(3);
  expect([...'abcdefgh'].every((serial) => entry(serial).phase === 'live')).toBe(true);
  // Further news from a printer that holds a place must not start another round once all have been
  // heard.
  say(stay[0]!, { status: makeStatus() });
  await turn();
  expect(live()).toBe(stay);
});

it('begins with one printer at a time, also when the drawer closes and opens again meanwhile', () => {
  // Collected instead of run, so that the test can let the frames pass one by one.
  const frames: (() => void)[] = [];
  const { manager, connection, registry, live } = open('abc', (run) => frames.push(run));
  expect(live()).toBe('a');
  manager.suspend();
  manager.attach(connection, registry);
  const heard = Array.from({ length: 4 }, () => {
    frames.shift()?.();
    return live();
  });
  // Closing and reopening must not double the pace. The first frame leaves 'a' alone, the next two
  // add one printer each, and the fourth has nothing left to begin.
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
  // One that still holds its place when the drawer closes. Its status is known to be true right up
  // to that moment.
  const followed = [...'abcdef'].find((serial) => !entry(serial).stale)!;
  manager.suspend();
  expect(live()).toBe('');
  jest.advanceTimersByTime(60_000);
  // The time is that of the closing, not that of the last message a minute before, and the minute
  // that follows does not move it.
  expect(entry(followed)).toMatchObject({ phase: 'live', stale: true, updatedAt: closedAt });

  manager.attach(connection, registry);
  const first = live();
  say(first[0]!, { status: makeStatus() });
  await turn();
  // An old status does not count as an answer in the new round: once the first printer has
  // answered, its place goes to the one that had none.
  expect(live()).not.toBe(first);
});

describe('a printer that cannot be reached', () => {
  const lose = { subscriptionError: true };
  const back = { subscriptionError: false, status: makeStatus() };

  it('is heard at once when it is switched on again, as long as there is a place', async () => {
    // Three printers leave two of the five places free, so the lost one can keep its own and its
    // return is noticed directly.
    const { say, entry } = open('abc');
    say('a', { status: makeStatus() });
    say('a', lose);
    expect(entry('a')).toMatchObject({ phase: 'offline', status: null });
    say('a', back);
    expect(entry('a')).toMatchObject({ phase: 'live', stale: false });
  });

  it("may be the user's no longer when the broker refuses it: the list is asked once", () => {
    const askForList = jest.fn();
    const { say } = open('abc', undefined, askForList);
    say('a', lose);
    expect(askForList).not.toHaveBeenCalled();
    say('b', { ...lose, accessDenied: true });
    // The same refusal is told twice, and the second time must not ask again.
    say('b', { ...lose, accessDenied: true, status: null });
    expect(askForList).toHaveBeenCalledTimes(1);
  });

  it('makes way for those that were not heard yet, and then takes turns with the others', async () => {
    const { live, say, entry } = open('abcdefgh');
    say('a', lose);
    say('b', lose);
    // Both lost printers give up their places, and 'f' and 'g' move up.
    expect(live()).toBe('cdefg');
    for (const serial of 'cdefgh') {
      say(serial, { status: makeStatus() });
      await turn();
    }
    // Only 'a' and 'b' are unreachable, so among the printers being heard these are the ones on
    // trial.
    const tried = () => [...live()].filter((serial) => serial < 'c').join('');
    const turns = Array.from({ length: 4 }, () => {
      const now = tried();
      jest.advanceTimersByTime(TURN_MS);
      return now;
    });
    expect(turns).toEqual(expect.arrayContaining(['a', 'b']));
    // A single place is used for trying, so the reachable printers keep the other four.
    expect(turns.every((serials) => serials.length === 1)).toBe(true);
    // a try says nothing of the printer
    expect(entry(tried())).toMatchObject({ phase: 'offline', status: null });

    const lucky = tried();
    say(lucky, back);
    await turn();
    expect(entry(lucky).phase).toBe('live');
    // Contained rather than equal, since the printer that came back may hold a place itself and
    // then shows up here as well.
    expect(tried()).toContain(lucky === 'a' ? 'b' : 'a');
  });

  it('is asked anew over a new link', () => {
    const { live, say, entry, setState } = open('abcdef');
    say('a', { status: makeStatus() });
    say('a', lose);
    expect(live()).toBe('bcdef');
    setState('disconnected');
    setState('connected');
    expect(live()).toContain('a');
    // That it was offline was learnt over the old link and no longer holds. Until it answers, its
    // last status is shown as stale.
    expect(entry('a')).toMatchObject({ phase: 'live', stale: true });
  });
});

describe('what belongs to a status', () => {
  const unconfirmed = makePhysicalStatus({ buildPlatform: BuildPlatformState.UNCONFIRMED });
  const finished = makeStatus({ userFacingState: UserFacingState.FINISHED });
  const print = (guid: string, status: PrintStatusType) => makePrint({ guid, status });

  it('is awaited, so that no printer looks ready that asks for something', () => {
    const { say, entry } = open('a');
    // A status alone is not shown while more may be on its way, or the printer would look ready
    // for a moment.
    say('a', { status: makeStatus(), isCaughtUp: false });
    expect(entry('a')).toMatchObject({ phase: 'loading', shown: null });
    // With the physical status there, the status can be shown even though other subjects are still
    // awaited.
    say('a', { physicalStatus: unconfirmed, isCaughtUp: false });
    expect(entry('a').shown?.labelKey).toBe('CONFIRM BUILD PLATFORM');
    say('a', { physicalStatus: makePhysicalStatus() });
    expect(entry('a').shown?.labelKey).toBe('READY TO PRINT');
    say('a', { physicalStatus: makePhysicalStatus({ coverClosed: false }) });
    expect(entry('a').shown?.labelKey).toBe('COVER OPEN');
  });

  it('is there already when a screen listens to the printer', () => {
    const { connection, registry, manager, say, entry } = open('');
    // The screen's subscription already holds everything before the drawer wants the printer. The
    // entry has to be filled from that store, as no further news comes.
    registry.acquire(connection, 'a', 'tavocielo', { pinned: true });
    say('a', { status: makeStatus(), physicalStatus: unconfirmed, isCaughtUp: false });
    manager.setVisible(printers('a'));
    expect(entry('a').shown?.labelKey).toBe('CONFIRM BUILD PLATFORM');
  });

  it('tells how a print has ended, also one that was seen at work', () => {
    const { say, entry } = open('a');
    const before = print('before', PrintStatusType.FINISHED);
    say('a', { status: makePrintingStatus({ guid: 'seen' }) });
    say('a', { status: finished });
    // the history is a moment behind
    say('a', { printHistory: [before] });
    // The newest print in the history is not the one just seen, so the end is held back instead of
    // being shown without its outcome.
    expect(entry('a').shown?.labelKey).toBe('PRINTING');
    say('a', { printHistory: [print('seen', PrintStatusType.ERROR), before] });
    expect(entry('a')).toMatchObject({ shown: { labelKey: 'FINISHED' }, lastOutcome: 'error' });
    // somebody deletes it, and the printer still holds it
    say('a', { printHistory: [before] });
    // The outcome stays with the finished status, even when its record is gone from the history;
    // only the next print clears it.
    expect(entry('a').lastOutcome).toBe('error');
    say('a', { status: makePrintingStatus({ guid: 'next' }) });
    expect(entry('a').lastOutcome).toBeNull();
  });

  it('tells how a print has ended that the printer still names, also when it was deleted', () => {
    const { say, entry } = open('a');
    // The status itself still names the print and how it ended. With an empty history this is the
    // only source for the outcome.
    const ended = makePrintingStatus({ status: PrintStatusType.ABORTED }, UserFacingState.FINISHED);
    say('a', { status: ended, physicalStatus: makePhysicalStatus(), printHistory: [] });
    jest.advanceTimersByTime(PATIENCE_MS);
    expect(entry('a')).toMatchObject({ shown: { labelKey: 'FINISHED' }, lastOutcome: 'aborted' });
  });

  it('is asked for once more when the history was read before the broker had the print that has just ended', async () => {
    const { say, entry, subjectsOf } = open('a');
    const before = print('before', PrintStatusType.FINISHED);
    say('a', { status: makePrintingStatus({ guid: 'seen' }) });
    // Stands for what the broker has stored. It is changed later in the test, and each answer
    // sends a copy of it as it is then.
    const history = [before];
    /** The broker's answer to whoever has begun to listen. */
    const answer = () => say('a', { status: { ...finished }, printHistory: [...history] });
    say('a', { status: finished });
    expect(subjectsOf('a')).toContain('printHistoryUpdated');
    answer();
    history.unshift(print('seen', PrintStatusType.ERROR));
    await jest.advanceTimersByTimeAsync(PATIENCE_MS);
    // The wait is over without the print being found, so the printer is asked anew and its entry
    // is stale until it answers.
    expect(entry('a').stale).toBe(true);
    answer();
    expect(entry('a')).toMatchObject({ stale: false, shown: { labelKey: 'FINISHED' }, lastOutcome: 'error' });

    // one that somebody has deleted there is not waited for again and again
    say('a', { status: makePrintingStatus({ guid: 'deleted' }) });
    say('a', { status: finished });
    // After the first wait the answer still lacks the print and the entry stays stale. After the
    // second the same answer is accepted with no outcome, which ends the asking.
    for (const isTold of [false, true]) {
      await jest.advanceTimersByTimeAsync(PATIENCE_MS);
      answer();
      expect(entry('a')).toMatchObject({ stale: !isTold, shown: { labelKey: 'FINISHED' }, lastOutcome: null });
    }
  });

  it('says when the printer was last used, also after its print', () => {
    const { say, entry } = open('a');
    say('a', {
      status: makePrintingStatus({ printStartDate: { $typeName: 'google.protobuf.Timestamp', seconds: 7n, nanos: 0 } }),
    });
    say('a', { status: makeStatus() });
    // A start of 7 seconds is 7000 in milliseconds. The later status must not wipe it.
    expect(entry('a').lastPrintAt).toBe(7000);
  });

  it('is done without when it does not come, and the place goes to the next', async () => {
    const { say, entry, live } = open('abcdef');
    say('a', { status: finished, isCaughtUp: false });
    // Nothing more arrives, so once patience runs out the status is shown without its outcome, and
    // 'a' gives its place to 'f'.
    jest.advanceTimersByTime(PATIENCE_MS);
    expect(entry('a')).toMatchObject({ phase: 'live', shown: { labelKey: 'FINISHED' }, lastOutcome: null });
    await turn();
    expect(live()).toBe('bcdef');
  });

  it('is not missed from a printer that never sends it', () => {
    const { say, entry, setState } = open('a');
    say('a', { status: finished, streamsMissing: true });
    say('a', {});
    expect(entry('a')).toMatchObject({ phase: 'live', shown: { labelKey: 'FINISHED' } });
    // The link goes through all its states, and the missing stream must not turn into an offline
    // printer on the way.
    setState('disconnected');
    setState('connecting');
    setState('connected');
    expect(entry('a').phase).toBe('live');
  });
});

// In the second case the broker has told all it holds and there was still no status, which is as
// telling as a missing stream.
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
  const lostAt = new Date();
  // An error that comes while the link is down is put down to the link, so neither printer becomes
  // offline: 'a' keeps its status as stale, and 'b' goes on loading.
  say('a', { connectionState: 'disconnected', subscriptionError: true });
  expect(entry('a')).toMatchObject({ phase: 'live', stale: true });
  expect(entry('b')).toMatchObject({ phase: 'loading', status: null });
  // its age counts from there, however often the link is tried
  jest.advanceTimersByTime(60_000);
  // A new attempt must not renew the time; it stays at the moment of the loss, a minute earlier.
  setState('connecting');
  expect(entry('a')).toMatchObject({ stale: true, updatedAt: lostAt });
});

it('asks a printer anew when the user wants it', () => {
  const { manager, say, entry } = open('a');
  say('a', { status: makeStatus() });
  manager.refresh();
  expect(entry('a')).toMatchObject({ phase: 'live', stale: true });
  say('a', { status: makeStatus() });
  expect(entry('a')).toMatchObject({ phase: 'live', stale: false });
});

it('follows a printer that a screen listens to for as long as the screen does', () => {
  const { connection, registry, say, entry } = open('a');
  // Pinned by a screen, so the subscription lives on whatever the drawer does with its place, and
  // its news still has to reach the entry.
  registry.acquire(connection, 'a', 'tavocielo', { pinned: true });
  say('a', { subscriptionError: true });
  expect(entry('a').phase).toBe('offline');
  // A status that is there outweighs the missing stream.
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
  // Giving up a printer that stays subscribed anyway would free nothing, so it remains up to date
  // while the others pass their places on.
  expect(entry('a')).toMatchObject({ phase: 'live', stale: false });
  expect(live()).toHaveLength(5);
});

it('gives hidden printers a place in turn', async () => {
  const { manager, live, say } = open('abcdef');
  for (const serial of 'abcdef') {
    // Only a printer with a place can speak, as say() would throw for the others.
    if (live().includes(serial)) say(serial, { status: makeStatus() });
    await turn();
  }
  manager.setBackground(printers('uvwxyz'));
  const heard = new Set<string>();
  // The hidden printers never answer here, yet twelve turns are enough for all six to be heard: a
  // silent one must not keep its place.
  for (let step = 0; step < 12; step += 1) {
    const hidden = [...live()].filter((serial) => serial > 'f');
    expect(hidden.length).toBeGreaterThan(0);
    hidden.forEach((serial) => heard.add(serial));
    jest.advanceTimersByTime(TURN_MS);
  }
  expect([...heard].sort().join('')).toBe('uvwxyz');
  manager.suspend();
  // A timer left after closing would go on passing places round behind the shut drawer.
  expect(jest.getTimerCount()).toBe(0);
});

/**
 * The default guid is that of the job in the printing status, so the owner matches without further
 * setup.
 */
const byUser = (username: string, guid = 'job-1') => makeJob({ guid, user: { username } });
const finished = () => makeStatus({ userFacingState: UserFacingState.FINISHED });

describe('the owner of a print', () => {
  const wantsOwner = () => true;

  it('is in the jobs of the printer, which are asked for only until then', () => {
    const { manager, say, entry, subjectsOf } = open('a');
    manager.setOwnerLookup(wantsOwner);
    say('a', { status: makePrintingStatus() });
    expect(subjectsOf('a')).toContain('jobsUpdated');
    say('a', { jobs: [byUser('dana')] });
    expect(entry('a')).toMatchObject({ jobOwner: { jobGuid: 'job-1', username: 'dana' }, ownerMiss: null });
    // Once the owner is known the jobs are dropped again, as they are wanted for nothing else.
    expect(subjectsOf('a')).not.toContain('jobsUpdated');
  });

  it('is that of the latest print when the printer has finished', () => {
    const { manager, say, entry, subjectsOf } = open('a');
    manager.setOwnerLookup(wantsOwner);
    say('a', { status: finished() });
    expect(subjectsOf('a')).toContain('printHistoryUpdated');
    // The jobs arrive before the history has told which one was the latest, so they have to be
    // kept until then. The first entry of the history decides.
    say('a', { jobs: [byUser('dana', 'latest')] });
    say('a', { printHistory: [makePrint({ jobGuid: 'latest' }), makePrint()] });
    expect(entry('a')).toMatchObject({ finishedJobGuid: 'latest', jobOwner: { username: 'dana' } });
  });

  it('is nobody when the history is empty', () => {
    const { manager, say, entry, subjectsOf } = open('a');
    manager.setOwnerLookup(wantsOwner);
    say('a', { status: finished() });
    say('a', { printHistory: [] });
    expect(entry('a').finishedJobGuid).toBe('');
    // With no print in the history there is no job whose owner could be looked up.
    expect(subjectsOf('a')).not.toContain('jobsUpdated');
  });

  it('is looked for again after a while', () => {
    const { manager, say, entry, subjectsOf } = open('a');
    manager.setOwnerLookup(wantsOwner);
    say('a', { status: makePrintingStatus() });
    jest.advanceTimersByTime(OWNER_ATTEMPT_MS);
    // The miss is recorded for this job, which lets the drawer decide that the print is not the
    // user's instead of waiting on.
    expect(entry('a').ownerMiss).toBe('job-1');
    // More news of the same job must not start the lookup again before its time.
    say('a', { status: makePrintingStatus() });
    expect(subjectsOf('a')).not.toContain('jobsUpdated');
    jest.advanceTimersByTime(OWNER_RETRY_MS);
    expect(subjectsOf('a')).toContain('jobsUpdated');
    // An empty list is an answer, too, and ends the attempt without waiting for the time limit.
    say('a', { jobs: [] });
    expect(subjectsOf('a')).not.toContain('jobsUpdated');

    // Without a lookup the miss is forgotten, and the timer for the next attempt has to go with
    // it.
    manager.setOwnerLookup(null);
    expect(entry('a').ownerMiss).toBeNull();
    expect(jest.getTimerCount()).toBe(0);
  });

  it('does not make a printer offline that has no jobs to tell', () => {
    const { manager, say, entry, live, subjectsOf } = open('a');
    manager.setOwnerLookup(wantsOwner);
    say('a', { status: makePrintingStatus() });
    // The stream goes missing only after the jobs were asked for. The status is known already, so
    // this counts as a miss of the owner, and the printer keeps its place without the jobs.
    say('a', { streamsMissing: true });
    expect(entry('a')).toMatchObject({ phase: 'live', ownerMiss: 'job-1' });
    expect(live()).toBe('a');
    expect(subjectsOf('a')).not.toContain('jobsUpdated');
  });
});
