import assert from 'node:assert/strict';
import { after, before } from 'node:test';
import type { CDPSession, Page } from 'playwright-core';
import { SERIALS } from '../localcloud/demoData';
import { startApp, type AppUnderTest } from './harness';
import { ROUTE_SCREENS, seeScreen } from './screens';
import { settle, signIn } from './steps';
import { placeOf, type Point, tapAt } from './touch';

/**
 * `TAPS="fr-FR 320 60 ."` tries another language, width and time between the taps, on the screens whose names hold the last
 * word, and tells what it does.
 */
const [locale = 'de-DE', width = '340', gapMs = '150', chosenScreens] = process.env.TAPS?.split(' ') ?? [];

const ROLES = ['button', 'link', 'radio', 'checkbox', 'switch', 'tab'];
const CONTROLS = ROLES.map((role) => `[role=${role}]:not([aria-disabled=true])`).join();
/** What the app asks for by itself. */
const BY_ITSELF = /check-and-fix|push-tokens|take_photo|photoondemand/;
/** Who presses a switch twice takes it back. Of all the rest, a double tap sends one. */
const SWITCHES = /favorite|settings/;
/** Behind a press on another control, these wait for a second decision. */
const ANSWERS = /confirmation|platform-check|-edit-/;
const QUESTIONS = /confirmation|platform-check/;
const HEIGHT = 844;
/** Longer than a user needs to see what has come, and a little more than the app gives him. */
const REST_MS = 450;
const REACH_MS = 1000;
const BUSY_REACH_MS = 10_000;

const PRINTERS = [SERIALS.cielo, SERIALS.cieloMax, SERIALS.nook];

let app: AppUnderTest;
let page: Page;
let finger: CDPSession;
/** The address that is open, until something is pressed there. */
let untouched = '';

before(async () => {
  app = await startApp({ pace: { tickMs: 100, speed: 0 } });
  const prepare = (opened: Page) =>
    opened.addInitScript(() => {
      window.open = () => null;
      window.addEventListener('click', () => (document.documentElement.dataset.isPressed = 'yes'), true);
    });
  ({ page } = await app.openPage('/', { locale, viewport: { width: Number(width), height: HEIGHT }, prepare }));
  finger = await page.context().newCDPSession(page);
  await signIn(page);
  await page.getByTestId('printer-name').waitFor();
});
after(() => app.stop());

/** What has reached the printers and the service since the last call, and changes something there. */
function carriedOut(): string[] {
  const { control } = app.cloud;
  const requests = PRINTERS.flatMap((serial) => control.printerRequests({ serial }).splice(0));
  const calls = control.calls().splice(0);
  return [
    ...requests.map(({ request, message }) => `${request} ${JSON.stringify(message)}`),
    ...calls.flatMap(({ method, path }) =>
      method !== 'GET' && path.startsWith('/skyhub/') ? [`${method} ${path}`] : [],
    ),
  ].filter((request) => !BY_ITSELF.test(request));
}

interface Sight {
  /** The address, and the questions over the page. */
  place: string;
  /** What can be pressed in front, by test id or label. */
  controls: string[];
  /** How far down the first of each name lies. */
  tops: Record<string, number>;
}

/** What the user sees as soon as it is drawn. */
const look = () =>
  page.evaluate(
    (controls) =>
      new Promise<Sight>((resolve) => {
        const tell = () => {
          const windows = [...document.querySelectorAll('[aria-modal=true]')];
          const tops: Record<string, number> = {};
          for (const control of (windows.at(-1) ?? document).querySelectorAll<HTMLElement>(controls)) {
            if (control.closest('[inert], [aria-hidden=true]') || !control.checkVisibility()) continue;
            const name = control.dataset.testid ?? `"${control.ariaLabel}"`;
            // come with the photo
            if (/^platform-check-(retake|photo)$/.test(name)) continue;
            tops[name] ??= Math.round(control.getBoundingClientRect().top);
          }
          // a filter tray asks nothing, and slides in
          const questions = windows.filter((shown) => !shown.querySelector('[data-testid$=tray-close]'));
          const place = [location.pathname + location.search, ...questions.map(({ ariaLabel }) => ariaLabel)];
          resolve({ place: place.join(' > '), controls: Object.keys(tops), tops });
        };
        requestAnimationFrame(() => requestAnimationFrame(tell));
      }),
    CONTROLS,
  );
const newIn = (sight: Sight, before: Sight) => sight.controls.filter((control) => !before.controls.includes(control));
const isSame = (one: Sight, other: Sight) => one.place === other.place && one.controls.join() === other.controls.join();

/** What comes by itself, or late on a busy machine, may come between two taps. What is wrong in the app is so each time. */
const TRIES = 3;

const find = (name: string) =>
  (name.startsWith('"') ? page.getByLabel(name.slice(1, -1), { exact: true }) : page.getByTestId(name))
    .filter({ visible: true })
    .first();

let lastTapMs = 0;
/** For a tap that is no quick one after those before. */
const restedMs = () => Math.max(Date.now(), lastTapMs + REST_MS);

/** Gives what the user sees after the tap. What comes meanwhile is as new for the app as it is for him. */
async function tap(place: Point, atMs: number): Promise<Sight> {
  untouched = '';
  lastTapMs = atMs;
  await new Promise((resolve) => setTimeout(resolve, atMs - Date.now()));
  await tapAt(finger, place, atMs);
  return look();
}

/** Two quick taps in one place. Gives what the user sees before and after each, or null when the page did not get them. */
async function tapTwice(name: string): Promise<[before: Sight, first: Sight, second: Sight] | null> {
  const place = await placeOf(find(name), BUSY_REACH_MS).catch(() => null);
  if (!place) return null;
  await page.evaluate(() => delete document.documentElement.dataset.isPressed);
  const start = restedMs();
  // to reach it, the page may have scrolled
  const before = await look();
  const first = await tap(place, start);
  const second = await tap(place, start + Number(gapMs));
  return (await page.evaluate(() => document.documentElement.dataset.isPressed)) ? [before, first, second] : null;
}

/** A tap, and quick ones on what it has brought or moved, until one of them leads away. Gives the questions that came. */
async function tapAround(name: string, others: string[], hurried: Set<string>): Promise<string[]> {
  // so that what lies below is in reach, too
  const scroll = (control: Element) => control.scrollIntoView({ block: 'center' });
  await find(name)
    .evaluate(scroll, undefined, { timeout: REACH_MS })
    .catch(() => {}); // it may have gone
  const place = await placeOf(find(name), BUSY_REACH_MS).catch(() => null);
  if (!place) return [];
  const before = await look();
  const start = restedMs();
  const first = await tap(place, start);
  const moved = others.filter((other) => first.tops[other] !== before.tops[other]);
  // what a card brings, and may lead away, stands above what it moves
  for (const other of moved.toReversed()) {
    const box = await find(other)
      .boundingBox({ timeout: REACH_MS })
      .catch(() => null);
    if (!box || box.y + box.height / 2 > HEIGHT) continue;
    hurried.add(kindOf(other));
    const next = await tap([box.x + box.width / 2, box.y + box.height / 2], start + Number(gapMs));
    if (next.place !== first.place) return newIn(next, first).filter((control) => QUESTIONS.test(control));
  }
  return [];
}

/** What a single tap asks for, also when that comes late. */
async function askedByOneTap(way: Way, name: string): Promise<string[]> {
  await go(way);
  const place = await placeOf(find(name), BUSY_REACH_MS).catch(() => null);
  if (!place) return [];
  carriedOut();
  await tap(place, restedMs());
  await settle(page, REACH_MS);
  return carriedOut();
}

/** Whether the second tap has done nothing of its own. */
function isRight(home: Sight, [first, second]: [Sight, Sight], done: string[]): boolean {
  const hasAsked = first.place !== home.place && first.place.startsWith(home.place);
  if (hasAsked) return done.length === 0 && isSame(first, second);
  // a window may still have been closing
  if (!first.place.startsWith(second.place)) return false;
  // a printer that does not start the entry of its queue is asked to start the job
  const kinds = new Set(done.map((request) => /start|favorite/.exec(request)?.[0] ?? request.split(' ')[0]));
  const once = done.filter((request) => !SWITCHES.test(request));
  return kinds.size <= 1 && new Set(once).size === once.length;
}

/** The way to what can be pressed: a screen, and what is pressed there before. */
interface Way {
  name: string;
  open: () => Promise<void>;
  steps: string[];
  /** Worth going for these alone. */
  answers?: string[];
}

const WAYS = ROUTE_SCREENS.filter(({ user }) => !user).flatMap(({ name, states, address, openByHand, seen }) =>
  Object.entries(states ?? { '': () => {} }).map(([state, set]): Way => ({
    name: `${name} ${state}`.trim(),
    steps: [],
    async open() {
      const { control } = app.cloud;
      control.printerScene({ serial: SERIALS.cieloMax, scene: 'readyWithQueue' });
      for (const jobGuid of ['owl', 'rook'])
        control.otherPhone({ serial: SERIALS.cieloMax, request: 'requestFavoriteJob', jobGuid });
      await set(app);
      const url = new URL(address ?? '/', app.url).href;
      // a page that is open follows its printer
      if (url !== untouched) await page.goto(url);
      await openByHand?.(page);
      untouched = openByHand ? '' : url;
      await seeScreen(page, seen);
    },
  })),
);

async function go({ open, steps }: Way): Promise<Sight> {
  await open();
  for (const name of steps) {
    untouched = '';
    await settle(page, REST_MS);
    await find(name).tap();
  }
  const start = Date.now();
  await look();
  // what the printer says comes after what the app remembers of it, and on a busy machine late
  await settle(page, Math.max(REST_MS, 10 * (Date.now() - start)));
  return look();
}

/** Closes or leaves what a tap has opened, or walks the whole way again. */
async function comeBack(way: Way, home: Sight) {
  const { place } = await look();
  if (place === home.place) return;
  const isAnswered = home.place.startsWith(place);
  if (place.startsWith(home.place)) await page.keyboard.press('Escape');
  else if (!isAnswered) await page.goBack();
  for (const end = Date.now() + REACH_MS / 2; Date.now() < end && !isAnswered;)
    if ((await look()).place === home.place) return;
  await go(way);
}

/** The rows of a list count as one control. */
const kindOf = (name: string) => name.replace(/[A-Z]{4}-\w+|[\da-f-]{8,}|\d+/g, '#');

/** Taps twice on every control of the screens with such names, and of what opens there, in one place and in two. */
export async function expectSingleMeaning(screens: RegExp, mustAnswer: string[]) {
  const isWanted = chosenScreens ? new RegExp(chosenScreens) : screens;
  const tried = new Set<string>();
  const isNew = (name: string) => !tried.has(kindOf(name));
  const answered: string[] = [];
  /** What has been tapped as soon as it came. */
  const hurried = new Set<string>();
  const wrong: string[] = [];
  // First everything that asks, then the answers. The printer's own page comes last, as it changes what the others show.
  const ways = WAYS.toReversed().filter(({ name }) => isWanted.test(name) && name !== 'printer-offline');
  for (const way of ways) {
    if (way.answers && !way.answers.some(isNew)) continue;
    const home = await go(way);
    const names = home.controls.filter(isNew);
    /** False when it has been tried often enough. */
    const tryAgain = (name: string) => {
      if (names.filter((other) => other === name).length >= TRIES) return false;
      tried.delete(kindOf(name));
      return names.push(name) > 0;
    };
    for (const name of names) {
      if (!isNew(name)) continue;
      tried.add(kindOf(name));
      const isInReach = async (withinMs: number) =>
        (await look()).controls.includes(name) && (await placeOf(find(name), withinMs).then(Boolean, () => false));
      if (!(await isInReach(REACH_MS))) {
        await go(way);
        if (!(await isInReach(BUSY_REACH_MS))) continue;
      }
      carriedOut();
      const sights = await tapTwice(name);
      if (!sights) {
        tryAgain(name);
        await go(way);
        continue;
      }
      answered.push(name);
      const [before, first, second] = sights;
      const answers = newIn(first, home).filter((control) => ANSWERS.test(control));
      if (answers.length > 0) ways.push({ ...way, steps: [...way.steps, name], answers });
      await comeBack(way, home);
      const done = carriedOut();
      const what = [way.name, ...way.steps, name].join(', ');
      if (process.env.TAPS) console.log(what, done);
      if (isRight(home, [first, second], done)) {
        const isChange = first.place === home.place && done.length === 0;
        const others = first.controls.filter(
          (control) =>
            first.tops[control] !== before.tops[control] && !ANSWERS.test(control) && !hurried.has(kindOf(control)),
        );
        if (!isChange || others.length === 0 || !(await isInReach(REACH_MS))) continue;
        let pressed: string[] = [];
        for (let tries = 0; tries < TRIES; tries += 1) {
          if (tries > 0) await go(way);
          pressed = [];
          // it folds something out, then in; a tab that is chosen already does nothing, and is chosen anew
          for (const isAnew of [false, false, true]) {
            if (isAnew && others.some((control) => hurried.has(kindOf(control)))) break;
            if (isAnew) await go(way);
            carriedOut();
            const asked = await tapAround(name, others, hurried);
            await comeBack(way, home);
            pressed.push(...carriedOut(), ...asked);
          }
          if (process.env.TAPS) console.log(what, 'and around', others, pressed);
          if (pressed.length === 0) break;
        }
        // what it asks for itself came too late above, and is judged anew
        if (pressed.length > 0 && (await askedByOneTap(way, name)).length > 0 && tryAgain(name)) continue;
        if (pressed.length > 0) wrong.push(`${what}, and quickly one of ${others}: ${JSON.stringify(pressed)}`);
        continue;
      }
      if (!tryAgain(name)) wrong.push(`${what}: ${JSON.stringify([first, second, done])}`);
    }
  }
  if (process.env.TAPS) console.log('hurried', [...hurried].sort().join(' '));
  assert.deepEqual(wrong, []);
  if (!process.env.TAPS) for (const name of mustAnswer) assert(answered.includes(name), name);
}
