import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import vm from 'node:vm';
import { PHONE_EXPORT_FOLDER } from '../e2e/addresses';
import { createOutside, type Device, newDevice, type OutsideOptions, type StorageState, watchStores } from './outside';

const LATEST_MS = 60_000;
/** Longer than the steps of a popup that opens or closes. */
const STILL_MS = 80;

/** Something on the screen, and how to use it: press, type, submit, pull, or the name of a screen reader's action. */
export interface Control {
  tag: number;
  name: string;
  use: string;
}

/** What `native/phone.js` gives to a test. */
interface Hand {
  has(testId: string): boolean;
  isOn(testId: string): boolean;
  isHeard(testId: string): boolean;
  text(testId?: string): string;
  textInFront(): string;
  stillForMs(): number;
  controls(): string;
  use(target: string | number, way: string, words?: string): boolean;
  tapAgain(testId: string, isElsewhere: boolean, isQuick: boolean): boolean;
  activate(testId: string): void;
  back(): void;
  setInFront(isInFront: boolean): void;
  networkChanged(): void;
  push(message: string, isTapped: boolean): void;
  openLink(url: string): void;
  start(): void;
}

export type Phone = ReturnType<typeof createPhone>;

/**
 * A phone with the exported Android app on it: an engine that has what the phone's engine has and nothing else, with the
 * phone's native side played by the scripts in `native/`. Its user finds things by their test ids, and waits for them.
 */
export function createPhone(cloudUrl: string, stored: Record<string, string>) {
  let device = newDevice(stored);
  const problems: string[] = [];
  const log: string[] = [];
  let isOnline = true;
  let moments: Device[] | null = null;
  let app = startApp(null);

  function startApp(firstLink: string | null) {
    const kept = device;
    watchStores(kept, () => void moments?.push(structuredClone(kept)));
    return runApp({
      cloudUrl,
      device: kept,
      isOnline,
      firstLink,
      log(level, text) {
        log.push(text);
        if (process.env.PHONE_LOG) console.log(`[${level}] ${text}`);
      },
      report: (problem) => void problems.push(problem),
      reportUnknown: (module) =>
        void problems.push(
          `The app asked for the native module ${module}, which this phone does not have: see phone/native/modules.js`,
        ),
    });
  }

  /** Ends the journey when the app has reported an error. */
  function checkProblems() {
    if (problems.length > 0) throw new Error(problems.join('\n'));
  }

  async function until(what: string, holds: () => boolean) {
    const end = Date.now() + LATEST_MS;
    while (!holds()) {
      checkProblems();
      if (Date.now() > end) throw new Error(`${what}. The screen shows:\n${app.hand.textInFront()}`);
      await new Promise((resolve) => setTimeout(resolve, 10));
    }
  }

  return {
    /** What the app has logged. */
    log,
    get files() {
      return device.files;
    },
    get cookies() {
      return device.cookies;
    },
    /** The addresses that the app has given to others, such as the phone's browser. */
    get opened() {
      return device.opened;
    },
    /** What an item of plain storage holds. */
    stored: (key: string) => device.plain.get(key),
    launcherIcon: () => device.launcherIcon,
    /** All that the phone keeps. */
    kept: () => device,
    /** Lets secure storage fail, or work again. */
    breakSecureStorage(isBroken: boolean) {
      device.isSecureBroken = isBroken;
    },
    setStorage(state: StorageState) {
      device.storage = state;
    },
    /** Sets the clock of the day. Forward, the phone has slept: its timers and `performance` stood still meanwhile. */
    moveClock(ms: number) {
      device.clockAheadMs += ms;
    },
    checkProblems,
    until,
    has: (testId: string) => app.hand.has(testId),
    /** The words on the screen, or in one view. */
    text: (testId?: string) => app.hand.text(testId),
    see: (testId: string, words: RegExp | string = '') =>
      until(`There is no ${testId} ${words}`, () => {
        const text = app.hand.has(testId) ? app.hand.text(testId) : null;
        return text !== null && (typeof words === 'string' ? text.includes(words) : words.test(text));
      }),
    seeSwitch: (testId: string, isOn: boolean) =>
      until(`${testId} is not ${isOn ? 'on' : 'off'}`, () => app.hand.has(testId) && app.hand.isOn(testId) === isOn),
    /** Waits until the screen stands still and offers something to do, at which its user looks meanwhile. */
    settle: () =>
      until('There is nothing to do', () => app.hand.controls() !== '[]' && app.hand.stillForMs() > STILL_MS),
    /** With a screen reader. */
    hear: (testId: string) => until(`Nobody hears of ${testId}`, () => app.hand.isHeard(testId)),
    hearNothingOf: (testId: string) => until(`${testId} is still heard`, () => !app.hand.isHeard(testId)),
    seeGone: (testId: string) => until(`There still is ${testId}`, () => !app.hand.has(testId)),

    /** Waits until a finger can reach the control. */
    press: (testId: string) => until(`Nobody can press ${testId}`, () => app.hand.use(testId, 'press')),
    /** A second tap, at once and in the same place, where this control now is. It may be too early to be answered. */
    tapAgain: (testId: string) => void app.hand.tapAgain(testId, false, true),
    /** As quick a tap in another place, as soon as this control is there. */
    tapElsewhere: (testId: string) => until(`Nobody can tap ${testId}`, () => app.hand.tapAgain(testId, true, true)),
    /** A tap in the moment when this control comes, however long ago the last one was. */
    tapAtOnce: (testId: string) => until(`Nobody can tap ${testId}`, () => app.hand.tapAgain(testId, true, false)),
    /** A press from a screen reader. */
    activate: (testId: string) => app.hand.activate(testId),
    type: (testId: string, words: string) =>
      until(`Nobody can type into ${testId}`, () => app.hand.use(testId, 'type', words)),
    /** Everything in reach of a finger or a screen reader. */
    controls: () => JSON.parse(app.hand.controls()) as Control[],
    use: ({ tag, use }: Control, words?: string) => app.hand.use(tag, use, words),
    /** The phone's back button. */
    back: () => app.hand.back(),

    /** The user allows or forbids pushes in the system's settings. */
    permitPushes(arePermitted: boolean) {
      device.arePushesPermitted = arePermitted;
    },
    /** A push message comes while the app is in front. */
    receivePush: (data: object, words = {}) => app.hand.push(pushMessage(data, words), false),
    /** The user taps a push message. The app runs, or is started by it. */
    tapPush(data: object, { isClosed = false } = {}) {
      device.tappedPush = pushMessage(data);
      if (isClosed) this.restart();
      else app.hand.push(device.tappedPush, true);
    },
    openLink: (url: string) => app.hand.openLink(url),
    /** Puts the app into the background, or back to the front. */
    setInFront: (isInFront: boolean) => app.hand.setInFront(isInFront),
    /** How many connections to the broker the app holds. */
    links: () => app.outside.openSockets(),
    /** Cuts the phone off from the cloud, or brings it back. */
    setOnline(next: boolean) {
      isOnline = next;
      app.outside.setOnline(next);
      app.hand.networkChanged();
    },
    /** What the phone keeps, after each single change from now on: the app could be ended at any of these moments. */
    watchChanges(): readonly Device[] {
      moments = [];
      return moments;
    },
    /** Ends the app as the system does, without a word, and starts it again, now or as if it had ended at that moment. */
    restart(link: string | null = null, moment = device) {
      app.outside.stop();
      // what the ended app still does changes nothing
      device = structuredClone(moment);
      app = startApp(link);
    },
    stop: () => app.outside.stop(),
  };
}

let pushCount = 0;

function pushMessage(data: object, words: { title?: string; body?: string } = {}): string {
  pushCount += 1;
  return JSON.stringify({ key: `push-${pushCount}`, data, ...words });
}

let scripts: vm.Script | null = null;

function exportedScripts(): vm.Script {
  if (!scripts) {
    const filename = exportedFile();
    scripts = new vm.Script(readFileSync(filename, 'utf8'), { filename });
  }
  return scripts;
}

/** The Android app's scripts, as `npm test` exports them. */
export function exportedFile(): string {
  const folder = join(PHONE_EXPORT_FOLDER, '_expo/static/js/android');
  return join(
    folder,
    readdirSync(folder).find((name) => name.endsWith('.js'))!,
  );
}

function runApp(options: OutsideOptions) {
  const outside = createOutside(options);
  const context = vm.createContext({}, { name: 'phone' });
  const loaded = new Map<string, { exports: unknown }>();

  /** `require` for the scripts in `native/`, which run inside the phone's engine. */
  function load(filename: string): unknown {
    const known = loaded.get(filename);
    if (known) return known.exports;
    const module = { exports: {} as unknown };
    loaded.set(filename, module);
    const run = vm.compileFunction(readFileSync(filename, 'utf8'), ['module', 'exports', 'require'], {
      parsingContext: context,
      filename,
    });
    run(module, module.exports, (name: string) => load(join(dirname(filename), name)));
    return module.exports;
  }
  const hand = (load(join(__dirname, 'native/phone.js')) as (node: typeof outside.node) => Hand)(outside.node);
  exportedScripts().runInContext(context);
  hand.start();
  return { outside, hand };
}
