/*
 * Runs pairPrinter against a small fake service behind a mocked fetch, on fake time, with the
 * shared query client and session gate. Each test starts with a new session and a cached list that
 * holds Robin only. Faults queued beforehand decide what becomes of the next codes sent, and the
 * tests compare what the user hears, a serial or an error code. The hard cases are those where a
 * code was redeemed but its reply was lost.
 */
import { onlineManager } from '@tanstack/react-query';

import { queryClient } from '../../session/queryClient';
import { setSessionGateState } from '../../session/sessionGate';
import { loadPrinters, PRINTERS_KEY } from '../../skyhub/printers';
import { getPairingErrorCode } from './pairingErrors';
import { pairPrinter } from './pairPrinter';

/** `lost`: carried out, without a reply. `late`: the same, but long after the app has given up. `dropped`: never arrives. */
type Fault = 'lost' | 'late' | 'dropped' | 'slow';

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
const noReply = () => new TypeError('Network request failed');

/** The service in small: it knows whose printers these are and which codes are used up, and fails when told to. */
function createService() {
  const codes = new Map([
    ['IBEX', 'Ibex'],
    ['WREN', 'Wren'],
  ]);
  const used = new Set(['OLD1']);
  const printers = ['Robin'];
  const faults: { fault: Fault; meanwhile?: () => void }[] = [];
  const redeemed: string[] = [];
  let listDelayMs = 0;

  // Works once per code: IBEX first adds Ibex, then gives 400 with CODE_EXPIRED. A code that was
  // never known gives 400 without a message. Failed attempts are noted in redeemed too.
  function redeem(code: string) {
    redeemed.push(code);
    const serial = codes.get(code);
    codes.delete(code);
    if (!serial) return Response.json({ message: used.has(code) ? 'CODE_EXPIRED' : undefined }, { status: 400 });
    used.add(code);
    printers.push(serial);
    return Response.json({ printer: serial });
  }

  async function answer(address: string, { method, body }: RequestInit) {
    if (!onlineManager.isOnline()) throw noReply();
    if (method === 'GET') {
      // The list is copied before the wait, so a slow answer tells what was true when it was asked
      // for.
      const now = printers.map((serial) => ({ serial }));
      if (address.includes('printers')) await wait(listDelayMs);
      return Response.json(now);
    }
    const { code_input: code } = JSON.parse(String(body)) as { code_input: string };
    // One entry is used up per code sent; with none left the service works normally.
    const { fault, meanwhile } = faults.shift() ?? {};
    if (fault === 'slow') await wait(15_000);
    // The caller gets his failure at once, and the code is redeemed 5 seconds later.
    if (fault === 'late') setTimeout(() => redeem(code), 5000);
    if (fault === 'lost') redeem(code);
    // Runs after a lost code has been redeemed and before the failure goes out, so it can change
    // the network or the list between the two.
    meanwhile?.();
    if (fault && fault !== 'slow') throw noReply();
    return redeem(code);
  }

  return {
    answer,
    redeemed,
    addElsewhere: (serial: string) => void printers.push(serial),
    /** The next code meets this fault. */
    fail: (fault: Fault, meanwhile?: () => void) => void faults.push({ fault, meanwhile }),
    slowList: (ms: number) => {
      listDelayMs = ms;
    },
  };
}

let service: ReturnType<typeof createService>;

beforeAll(() => queryClient.mount());
afterAll(() => queryClient.unmount());
beforeEach(async () => {
  service = createService();
  jest.spyOn(globalThis, 'fetch').mockImplementation((address, init) => service.answer(String(address), init ?? {}));
  jest.spyOn(console, 'warn').mockImplementation();
  signInAnew();
  queryClient.clear();
  // Has to come before the fake timers: the list waits on setTimeout even for 0 ms, and nothing
  // here would move a fake clock.
  await queryClient.fetchQuery({ queryKey: PRINTERS_KEY, queryFn: ({ signal }) => loadPrinters(signal) });
  jest.useFakeTimers();
});
afterEach(() => {
  onlineManager.setOnline(true);
  queryClient.clear();
  jest.useRealTimers();
});

/**
 * Leaves the session before opening one, so that even an open session is followed by a new one.
 */
function signInAnew() {
  setSessionGateState('inactive');
  setSessionGateState('active');
}

/**
 * Turns success and failure alike into one string, so a table row can list both.
 */
const outcomeOf = (code: string) => pairPrinter(code).then(({ serial }) => serial, getPairingErrorCode);

/** What the user hears, long after he has sent the code. */
async function enter(code: string) {
  // The call must start before the clock moves. The 60 seconds outlast each delay that the service
  // or the tunnel sets, at most 30.
  const outcome = outcomeOf(code);
  await jest.advanceTimersByTimeAsync(60_000);
  return outcome;
}

/** The network goes with the reply. */
function enterInTunnel(code: string, ms: number) {
  service.fail('lost', () => {
    onlineManager.setOnline(false);
    setTimeout(() => onlineManager.setOnline(true), ms);
  });
  return enter(code);
}

test.each<[string, () => Promise<string[]>, string[]]>([
  ['a good code', async () => [await enter('IBEX')], ['Ibex']],
  [
    'another phone adds a printer, then an expired code',
    async () => {
      service.addElsewhere('Hawk');
      return [await enter('OLD1')];
    },
    ['CODE_EXPIRED'],
  ],
  [
    'a lost reply',
    async () => {
      // Hawk is missing from the cached list too, though it was added before the code was sent;
      // the answer must still be Ibex.
      service.addElsewhere('Hawk');
      service.fail('lost');
      return [await enter('IBEX')];
    },
    ['Ibex'],
  ],
  [
    'a service that is quicker to give up than to work',
    async () => {
      service.fail('late');
      return [await enter('IBEX')];
    },
    ['Ibex'],
  ],
  [
    'a code that never arrives, then a printer of another phone, then the code again',
    async () => {
      service.fail('dropped');
      const first = await enter('IBEX');
      service.addElsewhere('Hawk');
      return [first, await enter('IBEX')];
    },
    ['GENERIC', 'Ibex'],
  ],
  ['the network goes with the reply and comes back in time', async () => [await enterInTunnel('IBEX', 8000)], ['Ibex']],
  [
    'the network goes with the reply, then the code again',
    async () => {
      // The second try is answered with the printer that the first one brought; after that the
      // code is simply used up.
      return [await enterInTunnel('IBEX', 30_000), await enter('IBEX'), await enter('IBEX')];
    },
    ['NO_ANSWER', 'Ibex', 'CODE_EXPIRED'],
  ],
  [
    'the same, with another code in between',
    async () => {
      return [await enterInTunnel('IBEX', 30_000), await enter('WREN'), await enter('IBEX')];
    },
    ['NO_ANSWER', 'Wren', 'Ibex'],
  ],
  [
    'the same, with another user in between',
    async () => {
      const first = await enterInTunnel('IBEX', 30_000);
      signInAnew();
      return [first, await enter('IBEX')];
    },
    ['NO_ANSWER', 'CODE_EXPIRED'],
  ],
  [
    'a lost reply after a list that did not come, then the code again: nothing is guessed',
    async () => {
      // Without a list to compare with, a new printer cannot be told from an old one, so the
      // second try hears CODE_USED and no serial.
      service.slowList(15_000);
      service.fail('lost');
      const first = await enter('IBEX');
      service.slowList(0);
      return [first, await enter('IBEX'), await enter('OLD1')];
    },
    ['NO_ANSWER', 'CODE_USED', 'CODE_EXPIRED'],
  ],
  [
    'a slow list, and an expired code that can have brought nothing',
    async () => {
      service.slowList(6000);
      return [await enter('OLD1')];
    },
    ['CODE_EXPIRED'],
  ],
  [
    'no network, then one',
    async () => {
      onlineManager.setOnline(false);
      const first = await enter('IBEX');
      onlineManager.setOnline(true);
      return [first, await enter('IBEX')];
    },
    ['OFFLINE', 'Ibex'],
  ],
  [
    'a lost reply while another phone adds a printer: nobody knows which is which',
    async () => {
      // Ibex and Hawk both appear between sending and failing, so neither may be named.
      service.fail('lost', () => service.addElsewhere('Hawk'));
      return [await enter('IBEX')];
    },
    ['NO_ANSWER'],
  ],
])('%s', async (_what, play, heard) => {
  expect(await play()).toEqual(heard);
});

test('the code that is typed again while a slow service has it is redeemed once, and another one after it', async () => {
  service.fail('slow');
  const answers = [outcomeOf('IBEX'), outcomeOf('IBEX'), outcomeOf('WREN')];
  await jest.advanceTimersByTimeAsync(10_000);
  // Nothing yet, not even WREN: sent alongside, it would have met no fault and been redeemed at
  // once.
  expect(service.redeemed).toEqual([]);
  await jest.advanceTimersByTimeAsync(30_000);
  expect(await Promise.all(answers)).toEqual(['Ibex', 'Ibex', 'Wren']);
  expect(service.redeemed).toEqual(['IBEX', 'WREN']);
});

test('a code that still waits when its user has gone is not redeemed for the next one', async () => {
  service.fail('slow');
  // allSettled is attached straight away, so the rejections are handled while the clock is moved.
  const answers = Promise.allSettled([pairPrinter('IBEX'), pairPrinter('WREN')]);
  await jest.advanceTimersByTimeAsync(1000);
  signInAnew();
  expect(await enter('OLD1')).toBe('CODE_EXPIRED');
  expect((await answers).map(({ status }) => status)).toEqual(['rejected', 'rejected']);
  // Only WREN is checked, since IBEX was already with the service when the user went.
  expect(service.redeemed).not.toContain('WREN');
});

test('a code that the last user has sent is answered to the next one for himself', async () => {
  service.fail('slow');
  // The first user's call must fail with the change of session, even though the same code succeeds
  // for the second.
  const last = pairPrinter('IBEX').catch((error: Error) => error.name);
  await jest.advanceTimersByTimeAsync(1000);
  signInAnew();
  expect(await enter('IBEX')).toBe('Ibex');
  expect(await last).toBe('SessionChangedError');
});
