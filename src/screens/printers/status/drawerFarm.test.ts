/*
 * Plays a farm of printers on a fake clock and measures for how long the drawer shows a printer
 * otherwise than it is. Every FarmPrinter keeps the truth in `does` and `since` and sends its news
 * in delayed pieces to the stores that listen. openFarm joins the printers through the registry to
 * the manager, and its watch compares both sides every 200 ms. The steps run on one farm, so each
 * begins with what the step before has left.
 */
import { makePhysicalStatus, makePrint, makePrintingStatus, makeStatus } from '../../../printer/model/makers';
import { PrintStatusType } from '../../../protocol/velmarin/devlane/shared/v1/print_status_types_pb';
import { Status_UserFacingState as State } from '../../../protocol/velmarin/devlane/tavocielo/v1/status_pb';
import { createNatsDataStore, type NatsDataState, type NatsDataStore } from '../../../realtime/broadcasts/dataStore';
import type { NatsPrinterSubscriptions, WantedSubjects } from '../../../realtime/broadcasts/printerSubscriptions';
import { PrinterSubscriptionRegistry } from '../../../realtime/broadcasts/subscriptionRegistry';
import type { NatsBrokerConnection } from '../../../realtime/broker/brokerConnection';
import { NatsDrawerStatusManager } from './NatsDrawerStatusManager';
import { REST_MS } from './printerTurns';

const ANSWER_MS = 100;
const UNREACHABLE_MS = 4000;
/** What a printer says in one breath arrives within this time. */
const BREATH_MS = 600;

/** The milliseconds after which the messages of one breath arrive. */
interface Habit {
  status: number;
  physicalStatus: number;
  printHistory: number;
}
/**
 * The orders in which messages may come, among them one with long gaps. Asked anew, the slowest
 * has told all after 100 + 500 = 600 ms, which is BREATH_MS.
 */
const HABITS: Habit[] = [
  { status: 1, physicalStatus: 2, printHistory: 3 },
  { status: 3, physicalStatus: 1, printHistory: 2 },
  { status: 1, physicalStatus: 300, printHistory: 500 },
];

/** A printer that says what it does to all who listen, each message on its own. */
class FarmPrinter {
  private isOn = true;
  private prints = 0;
  private said: Pick<NatsDataState, 'status' | 'printHistory'> = { status: null, printHistory: [] };
  /**
   * What listeners have received so far. A new store begins with it, so it may start with a status
   * that is no longer true.
   */
  private cached: Partial<NatsDataState> = {};
  private readonly listeners = new Map<NatsDataStore, { subjects: WantedSubjects | undefined }>();
  does = '';
  since = 0;

  constructor(private readonly habit: Habit) {
    this.work();
  }

  work = () => this.change('PRINTING', makePrintingStatus({ guid: `print-${(this.prints += 1)}` }));
  rest = () => this.change('READY TO PRINT', makeStatus());
  block = () => this.change('CHECK PRINTER', makeStatus({ userFacingState: State.ERROR }));

  /**
   * The number rises only with work(), so ending twice in a row puts two prints with the same guid
   * and date into the history, the latest first: in the steps below print-2 fails and then
   * finishes.
   */
  end(outcome: 'finished' | 'error') {
    const printFinishedDate = {
      $typeName: 'google.protobuf.Timestamp',
      seconds: BigInt(this.prints),
      nanos: 0,
    } as const;
    const status = outcome === 'error' ? PrintStatusType.ERROR : PrintStatusType.FINISHED;
    const print = makePrint({ guid: `print-${this.prints}`, status, printFinishedDate });
    this.said.printHistory = [print, ...this.said.printHistory!];
    this.change(`FINISHED ${outcome}`, makeStatus({ userFacingState: State.FINISHED }));
  }

  power(isOn: boolean) {
    this.isOn = isOn;
    if (isOn) this.rest();
    else this.change('OFFLINE', null);
    // Without power change() tells nobody, so this loop is what schedules the error for those that
    // listen.
    for (const store of this.listeners.keys()) this.answer(store, 0);
  }

  subscribe(subjects: WantedSubjects | undefined): NatsPrinterSubscriptions {
    const store = createNatsDataStore(this.cached);
    const listen = (wanted: WantedSubjects | undefined) => {
      this.listeners.set(store, { subjects: wanted });
      this.answer(store, ANSWER_MS);
    };
    return {
      start: () => listen(subjects),
      dispose: () => this.listeners.delete(store),
      setSubjects(next: WantedSubjects | undefined) {
        if (String([...(next ?? [])]) === String([...(subjects ?? [])])) return;
        subjects = next;
        store.setState({ isCaughtUp: false });
        listen(next);
      },
      getDataStore: () => store,
    } as unknown as NatsPrinterSubscriptions;
  }

  private change(does: string, status: NatsDataState['status']) {
    this.does = does;
    this.since = Date.now();
    this.said.status = status;
    if (this.isOn) for (const store of this.listeners.keys()) this.answer(store, 0);
  }

  /**
   * Puts off the news by afterMs plus the habit. The second habit, started with 100 ms, gives the
   * connection at 100, physical status at 101, history at 102, status at 103 and the end of it at
   * 103.
   */
  private answer(store: NatsDataStore, afterMs: number) {
    const listener = this.listeners.get(store);
    const { isOn, habit } = this;
    const later = (ms: number, news: () => Partial<NatsDataState>) =>
      setTimeout(() => {
        // A new start or change of subjects stores a new record and dispose removes it, so timers
        // set before say nothing; nor do those that were set under the other state of power.
        if (this.listeners.get(store) === listener && this.isOn === isOn) store.setState(news());
      }, ms);
    if (!isOn) {
      later(UNREACHABLE_MS, () => ({ subscriptionError: true }));
      return;
    }
    // News is made when it arrives, not when it is scheduled, and twice: once for the cache and
    // once for the store, so that the two share no status object or history array.
    const tell = (ms: number, news: () => Partial<NatsDataState>) =>
      later(afterMs + ms, () => Object.assign(this.cached, news()) && news());
    // the first sign of life comes before any content
    later(afterMs, () => ({ connectionState: 'connected', subscriptionError: false }));
    tell(habit.status, () => ({ status: { ...this.said.status! }, statusUpdatedAt: new Date() }));
    tell(habit.physicalStatus, () => ({ physicalStatus: makePhysicalStatus() }));
    if (listener?.subjects?.has('printHistoryUpdated'))
      tell(habit.printHistory, () => ({ printHistory: [...this.said.printHistory!] }));
    // Counts the history's delay even where no history is wanted. Scheduled last, it fires after a
    // message with the same delay.
    later(afterMs + Math.max(...Object.values(habit)), () => ({ isCaughtUp: true }));
  }
}

/** A drawer with room for six rows, over a farm of which a filter shows those that are blocked, or nobody hides any. */
function openFarm(count: number, isFiltered: boolean) {
  const farm = new Map(
    Array.from({ length: count }, (_, index) => [`p${index}`, new FarmPrinter(HABITS[index % HABITS.length]!)]),
  );
  const connection = {
    getConnectionState: () => 'connected',
    onStateChange(listener: (state: string) => void) {
      listener('connected');
      return () => {};
    },
  } as unknown as NatsBrokerConnection;
  const registry = new PrinterSubscriptionRegistry(5, (_connection, serial, _model, subjects) =>
    farm.get(serial)!.subscribe(subjects),
  );
  const manager = new NatsDrawerStatusManager(5, (run) => void setTimeout(run, 33));
  // Puts the entry into the words of `does`. A finished printer whose outcome is not known yet
  // gives 'FINISHED null', which matches no ending.
  const says = (serial: string) => {
    const { phase, shown, lastOutcome } = manager.entries.get(serial);
    if (phase === 'offline') return 'OFFLINE';
    return shown?.labelKey === 'FINISHED' ? `FINISHED ${lastOutcome}` : shown?.labelKey;
  };
  // The filter goes by what the manager knows, not by the truth, so a blocked printer joins the
  // list only once it has been heard.
  const listed = () => [...farm.keys()].filter((serial) => !isFiltered || says(serial) === 'CHECK PRINTER');
  const rows = () => listed().slice(0, 6);
  const realtime = (serials: string[]) => serials.map((serial) => ({ serial, model: 'tavocielo' as const }));
  const draw = () => {
    const shown = new Set(listed());
    manager.setBackground(realtime([...farm.keys()].filter((serial) => !shown.has(serial))));
    manager.setVisible(realtime(rows()));
  };
  draw();
  manager.attach(connection, registry);

  return {
    printers: [...farm.values()],
    /** How long, at most, somebody was shown otherwise than he was: at all, and as if that were known for certain. */
    async watch(ms: number) {
      const longest = { late: 0, wrong: 0 };
      for (const end = Date.now() + ms; Date.now() < end; draw()) {
        await jest.advanceTimersByTimeAsync(200);
        const inSight = new Set(rows());
        for (const [serial, { does, since }] of farm) {
          // how a print has ended matters where it can be read
          const isSame = inSight.has(serial)
            ? says(serial) === does
            : says(serial)?.split(' ')[0] === does.split(' ')[0];
          // Without a filter a printer below the sixth row is not handed to the manager, so
          // nothing is expected of it. With one, a hidden printer counts, as it might belong on
          // the list.
          if (isSame || (!isFiltered && !inSight.has(serial))) continue;
          const late = Date.now() - since;
          longest.late = Math.max(longest.late, late);
          if (manager.entries.get(serial).phase === 'live' && !manager.entries.get(serial).stale)
            longest.wrong = Math.max(longest.wrong, late);
        }
      }
      return longest;
    },
    close: () => manager.suspend(),
  };
}

beforeEach(() => jest.useFakeTimers({ doNotFake: ['queueMicrotask'] }));
afterEach(() => jest.useRealTimers());

it.each([
  { count: 12, isFiltered: false },
  { count: 12, isFiltered: true },
  { count: 100, isFiltered: true },
])('says soon of each of $count printers what it does, filtered: $isFiltered', async ({ count, isFiltered }) => {
  const { printers, watch, close } = openFarm(count, isFiltered);
  await watch(REST_MS);
  const some = printers.filter((_, index) => index % 5 === 0);
  const others = printers.filter((_, index) => index % 20 === 3);
  const steps: [string, () => void][] = [
    ['fail', () => some.forEach((printer) => printer.block())],
    ['recover', () => some.forEach((printer) => printer.work())],
    ['lose their power', () => others.forEach((printer) => printer.power(false))],
    ['fail again', () => some.forEach((printer) => printer.block())],
    ['print in vain', () => some.forEach((printer) => printer.end('error'))],
    ['have power again', () => others.forEach((printer) => printer.power(true))],
    ['print at last', () => some.forEach((printer) => printer.end('finished'))],
    ['start again', () => some.forEach((printer) => printer.work())],
  ];
  for (const [step, begin] of steps) {
    begin();
    const { late, wrong } = await watch(2 * REST_MS);
    // One rest and a fifth of it, 36 s, is allowed for the news. A printer without power is silent
    // until the error after 4 s, so it may seem live for that long.
    const isSoon = late <= 1.2 * REST_MS && wrong <= (step === 'lose their power' ? UNREACHABLE_MS : BREATH_MS);
    expect({ step, late, wrong, isSoon }).toMatchObject({ isSoon: true });
  }
  close();
  // Counts the farm's own messages as well, which dispose() silences but does not clear, so none
  // may be under way here.
  expect(jest.getTimerCount()).toBe(0);
});
