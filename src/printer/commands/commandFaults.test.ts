/*
 * Random commands go to ten simulated printers behind a real broker while the link and the
 * printers misbehave, and what the user is told is held against what the printer heard and did.
 * startWorld builds the chain from broker through gate and connection to one link per printer.
 * disturbLink then runs beside one usePrinter loop per printer. Each turn picks a press from what
 * the data store shows, arms a fault, runs the command and compares its outcome with the requests
 * that the printer recorded. Wrong answers are gathered and must be none at the end.
 */
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { setTimeout as delay } from 'node:timers/promises';
import { isDeepStrictEqual } from 'node:util';
import { create, toJson } from '@bufbuild/protobuf';
import { credsAuthenticator, wsconnect } from '@nats-io/nats-core';

import { startBroker } from '../../../localcloud/broker';
import { createBrokerGate } from '../../../localcloud/brokerGate';
import { createMachine, type Machine } from '../../../localcloud/printers/machine';
import { printedBefore, printing, queue } from '../../../localcloud/printers/scenes';
import {
  startSimulatedPrinter,
  type SeenRequest,
  type SimulatedPrinter,
} from '../../../localcloud/printers/simulatedPrinter';
import { RetryOptions } from '../../lib/retry';
import { BuildPlatformState } from '../../protocol/velmarin/devlane/shared/v1/build_platform_state_pb';
import { PhysicalStatus_StatusFlags_TankMixer as TankMixer } from '../../protocol/velmarin/devlane/tavocielo/v1/physical_status_pb';
import type { NatsBroadcastFields } from '../../realtime/broadcasts/dataStore';
import { NatsPrinterSubscriptions } from '../../realtime/broadcasts/printerSubscriptions';
import { NatsBrokerConnection } from '../../realtime/broker/brokerConnection';
import { COMMAND_LIMITS } from '../../realtime/commands/carryOut';
import { storeReaches } from '../../realtime/commands/effectWatch';
import { openPrinterAccess } from '../../realtime/commands/printerLink';
import { NoAnswerError } from '../../realtime/commands/rpcFailure';
import { requestsFor } from '../../realtime/services/modelServices';
import { normalizeReadinessFromNats } from '../model/normalizeNats';
import { natsPrintState } from '../model/normalizeNatsPrints';
import { COMMANDS, type CommandEntry, type CommandName, type CommandVariable } from './commandTable';
import { resetPrintTransitions } from './printTransitions';
import { runCommand, type CommandedLink } from './runCommand';

/*
 * Some hundred commands to printers that are slow, silent or contrary, over a link that is cut, frozen or refused, as a
 * user gives them: by what he sees. COMMANDS=5000 SEED=7 npx jest commandFaults repeats a run, or makes a longer one.
 */
const SEED = Number(process.env.SEED ?? Date.now() % 1_000_000);
/**
 * Shared out evenly and rounded up: 300 make 30 turns for each of the ten printers, and 5 would
 * still make one turn each.
 */
const COMMANDS_GIVEN = Number(process.env.COMMANDS ?? 300);
const PRINTERS = 10;

// Grows with the number of commands: 300 give 60,000 + 30,000 ms, a minute and a half, and 5000
// give 560 seconds.
jest.setTimeout(60_000 + COMMANDS_GIVEN * 100);

/** A tenth of the app's own, and less. */
const LIMITS = {
  ...COMMAND_LIMITS,
  replyMs: 200,
  decisionMs: 1000,
  refusalMs: 200,
  catchUpMs: 300,
  retry: { delayFactorMs: 10, maxDelayMs: 100, maxAttempts: 3 },
};

/**
 * Gives numbers from 0 up to but not including 1. pick relies on the upper bound, as an index
 * computed from 1 would lie behind the list.
 */
type Random = () => number;

/** Gives the same numbers for the same seed. */
function createRandom(seed: number): Random {
  let state = seed;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    // The unsigned shift turns a negative 32-bit result into a positive one, so that the division
    // lands between 0 and 1.
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
}

/**
 * Gives undefined for an empty list, which callers use to skip what the phone has nothing for.
 */
const pick = <Item>(random: Random, items: readonly Item[]): Item | undefined =>
  items[Math.floor(random() * items.length)];

/** A command as it is given, and how its printer itself tells whether all is as it wants. */
interface Press<Name extends CommandName = CommandName> {
  name: Name;
  variable: CommandVariable<Name>;
  isSo: (machine: Machine) => boolean;
}

/**
 * The cast drops the tie between name and variable, so that presses of different commands fit in
 * one list. The tie is checked here, where the arguments are still typed.
 */
const press = <Name extends CommandName>(name: Name, variable: CommandVariable<Name>, isSo: Press['isSo']) =>
  ({ name, variable, isSo }) as Press;

/** What the user can press by what his phone shows. */
function possiblePresses({ dataStore }: CommandedLink, random: Random): Press[] {
  const { status, printQueue, printHistory, favoriteJobGuids, jobs } = dataStore.getState();
  const presses: Press[] = [];
  const print = natsPrintState(status);
  const printGuid = print?.guid ?? '';
  /** Or its print has ended meanwhile, and nothing is left to do. */
  const isAt =
    (...activities: Machine['activity'][]) =>
    (machine: Machine) =>
      machine.print?.guid !== printGuid || activities.includes(machine.activity);

  if (print?.substate.case === 'substatePrint') presses.push(press('pause', printGuid, isAt('pausing', 'paused')));
  if (print?.substate.case === 'substatePaused') presses.push(press('resume', printGuid, isAt('printing')));
  // Offered in only some turns, since an abort ends the print that pause and resume need.
  if (print && random() < 0.3) presses.push(press('abort', printGuid, isAt('aborting')));

  const next = printQueue?.[0]?.jobReadiness?.jobGuid;
  if (next && normalizeReadinessFromNats(status) === 'ready')
    presses.push(press('start-job', { jobGuid: next }, ({ print: running }) => running?.jobGuid === next));
  if (!print) {
    const isClean = random() < 0.8;
    const platform = isClean ? BuildPlatformState.CLEAN : BuildPlatformState.DIRTY;
    presses.push(press('confirm-build-platform', isClean, ({ buildPlatform }) => buildPlatform === platform));
  }
  const isPresent = random() < 0.8;
  const mixer = isPresent ? TankMixer.PRESENT : TankMixer.MISSING;
  presses.push(press('confirm-tank-mixer', isPresent, ({ tankMixer }) => tankMixer === mixer));

  const job = pick(random, jobs ?? [])?.guid;
  // The same job may already be in the queue, so the queue cannot tell whether this press added
  // it. With isSo always false, a "done" has to be backed by a request that the printer carried
  // out.
  if (job && printQueue && printQueue.length < 4) presses.push(press('add-to-queue', job, () => false));
  if (job && favoriteJobGuids) {
    // Asks for the opposite of what the phone shows, which may lag behind the printer. In that
    // case the printer can already be as wanted before the command is sent.
    const isFavorite = !favoriteJobGuids.includes(job);
    const isSo = ({ favourites }: Machine) => favourites.includes(job) === isFavorite;
    presses.push(press('set-favorite', { jobGuid: job, isFavorite }, isSo));
  }
  // Needs at least two shown entries, so that removals do not use up what start-job has to offer.
  const item = printQueue && printQueue.length > 1 && pick(random, printQueue)?.queueItemGuid;
  if (item)
    presses.push(press('remove-from-queue', item, (machine) => machine.queue.every(({ guid }) => guid !== item)));
  const run = pick(random, printHistory ?? []);
  if (run) {
    const { guid, jobGuid } = run;
    // Looks the print up again at each call, so that the check sees the machine as it is then and
    // not as it was when the press was made.
    const ofMachine = (machine: Machine) => machine.history.find((other) => other.guid === guid);
    const success = random() < 0.5;
    const isVoted = (machine: Machine) => ofMachine(machine)?.userSuccessVote.value === success;
    presses.push(press('resolve-vote', { jobGuid, printGuid: guid, success }, isVoted));
    if (printHistory!.length > 3)
      presses.push(press('delete-from-history', { jobGuid, printGuid: guid }, (machine) => !ofMachine(machine)));
  }
  return presses;
}

interface Printer {
  machine: Machine;
  simulated: SimulatedPrinter;
  link: CommandedLink;
}

async function startWorld() {
  const broker = await startBroker();
  // Stands between the phone's connection and the broker. Cutting, freezing or delaying it
  // disturbs the phone, while the printers are handed the broker itself.
  const gate = createBrokerGate({ target: broker.url, beforeOpen: async () => {}, allows: () => true });
  // Port 0 lets the system choose a free port. It can be read from server.address() only once the
  // server is listening, hence the wait on the next line.
  const server = createServer().on('upgrade', gate.handleUpgrade).listen(0, '127.0.0.1');
  await once(server, 'listening');
  const machines = Array.from({ length: PRINTERS }, (_, index) => makeMachine(`P${index}`));
  for (const { serial } of machines) broker.addPrinter('tavocielo', serial.toLowerCase());
  broker.addUser(
    'ada',
    machines.map(({ serial }) => serial.toLowerCase()),
  );
  // The printers and the user have to be known to the broker before anyone connects with their
  // credentials.
  await broker.apply();

  const connection = new NatsBrokerConnection(`ws://127.0.0.1:${(server.address() as AddressInfo).port}`, 'ada', {
    authenticate: async () => ({
      authenticator: credsAuthenticator(new TextEncoder().encode(await broker.credentials('ada'))),
      inboxPrefix: '_INBOX.ada',
    }),
    forgetCredentials: () => {},
    open: (options) => wsconnect(options),
    // The app stays in the foreground and no network change is reported, so recovery from a cut
    // gets no hint from the phone.
    appState: () => 'active',
    onAppStateChange: () => () => {},
    onNetworkChange: () => () => {},
    reconnectBackoff: new RetryOptions({ delayFactorMs: 10, maxDelayMs: 100 }),
  });
  const subscriptions: NatsPrinterSubscriptions[] = [];
  const printers = await Promise.all(
    machines.map(async (machine): Promise<Printer> => {
      const natsSerial = machine.serial.toLowerCase();
      const simulated = await startSimulatedPrinter(broker, machine, 'tavocielo', { tickMs: 20, speed: 0 });
      const subscription = new NatsPrinterSubscriptions(connection, natsSerial, 'tavocielo');
      subscriptions.push(subscription);
      // Started before the connection is opened further down, so each subscription is already
      // waiting when the link comes up for the first time.
      subscription.start();
      const { askPrinter } = openPrinterAccess(connection, 'tavocielo', natsSerial);
      return {
        machine,
        simulated,
        link: {
          natsSerial,
          askPrinter,
          dataStore: subscription.getDataStore(),
          isAway: () => subscription.isAway(),
          // Nothing to hold open: the subscription listens from the start until stop() disposes of
          // it.
          keepListening: () => () => {},
        },
      };
    }),
  );
  await connection.connect();
  return {
    broker,
    gate,
    printers,
    // Takes the world down from the phone's side inwards. The broker closes last, because the
    // connection and the simulated printers still use it while they stop.
    async stop() {
      subscriptions.forEach((subscription) => subscription.dispose());
      gate.close();
      await connection.dispose();
      server.close();
      await Promise.all(printers.map(({ simulated }) => simulated.stop()));
      await broker.close();
    },
  };
}

/**
 * Begins with a running print, a history and two queued jobs, so that most kinds of press are
 * possible from the first turn.
 */
function makeMachine(serial: string): Machine {
  const machine = createMachine({ serial, alias: serial, machineTypeId: 'CIEL-1-0', model: 'tavocielo' });
  printedBefore(machine, ['rings', 'bracket', 'rook']);
  queue(machine, ['gear', 'owl']);
  printing(machine, 'arch', 0.5);
  return machine;
}

/**
 * Waits up to ten seconds for the phone to be connected again. The callers do not look at the
 * result and go on either way.
 */
const isConnected = ({ link }: Printer) =>
  storeReaches(
    link.dataStore,
    ({ connectionState }) => connectionState === 'connected',
    10_000,
    new AbortController().signal,
  );

/** Makes the link worse for a moment, again and again, until it is told to stop. */
async function disturbLink(
  { broker, gate, printers }: Awaited<ReturnType<typeof startWorld>>,
  random: Random,
  isOver: () => boolean,
) {
  const user = broker.users.get('ada')!;
  const refuse = (isRefused: boolean) => {
    user.refused = isRefused;
    return broker.apply();
  };
  // Each entry leaves the link usable again when its promise resolves. Those that take "lasts"
  // hold their fault for that long, whereas the cut and the broker's restart have no duration of
  // their own.
  const disturbances = [
    async () => gate.cut(),
    async (lasts: () => Promise<void>) => {
      gate.setState('frozen');
      await lasts();
      gate.setState('open');
    },
    async (lasts: () => Promise<void>) => {
      gate.setState('closed');
      await lasts();
      gate.setState('open');
    },
    async (lasts: () => Promise<void>) => {
      gate.setDelay(100);
      await lasts();
      gate.setDelay(0);
    },
    async (lasts: () => Promise<void>) => {
      await refuse(true);
      await lasts();
      await refuse(false);
    },
    async () => {
      // SIGKILL gives the broker no chance to say goodbye to its clients, so they have to notice
      // the loss themselves.
      await broker.stop('SIGKILL');
      await broker.start();
    },
  ];
  while (!isOver()) {
    // a busy machine would never come to give a command
    await Promise.all(printers.map(isConnected));
    await delay(200 + random() * 800);
    // A disturbance lasts 50 to 450 ms against a reply limit of 200 ms, so some end within one
    // attempt and others outlive it.
    await pick(random, disturbances)!(() => delay(50 + random() * 400));
  }
}

/** Lets the next request meet a printer that is slow, contrary or deaf, or whose reply gets lost. */
function disturbPrinter({ simulated }: Printer, random: Random) {
  // Three of nine entries are null, so a third of the commands meet a willing printer. The delay
  // of 250 ms is longer than replyMs, which makes that reply come too late for its attempt.
  const fault = pick(random, [
    null,
    null,
    null,
    { loseReply: true },
    { ignore: true },
    { delayMs: 250 },
    { refuse: 'INVALID_STATE_FOR_REQUEST' } as const,
    { refuse: 'TASK_REQUEST_IN_PROGRESS' } as const,
    'silent' as const,
  ]);
  if (fault === 'silent') {
    simulated.setSilent(true);
    // Not awaited, because the command has to run while the printer is silent.
    void delay(300).then(() => simulated.setSilent(false));
  } else if (fault) {
    // With a count of 2 the fault is left over for a second request, such as a retry or the abort
    // after a regretted pause.
    simulated.failNext({ ...fault, count: 1 + Math.floor(random() * 2) });
  }
}

type Outcome = 'done' | 'refused' | 'unknown' | 'overtaken';

/**
 * Turns every ending into a value, so the promise does not reject. A falsy result means that
 * another command took this one's place, and only NoAnswerError leaves the user in doubt.
 */
function outcomeOf(run: Promise<unknown>): Promise<Outcome> {
  return run.then(
    (done) => (done ? 'done' : 'overtaken'),
    (error: unknown) => (error instanceof NoAnswerError ? 'unknown' : 'refused'),
  );
}

/** Whether a request that reached the printer is one that the command sends. */
function isOf({ name, variable }: Press, known: NatsBroadcastFields) {
  const { request } = COMMANDS[name] as unknown as CommandEntry<unknown>;
  const first = request(variable, known);
  // A command may name a second request to fall back on, and either counts as its own. Both are
  // turned into JSON through the schema, so that they can be compared with the messages the
  // printer recorded.
  const wanted = [first, first.otherwise].flatMap((asked) => {
    const entry = asked && requestsFor('tavocielo')[asked.name];
    return entry
      ? [{ template: entry.template, json: toJson(entry.request, create(entry.request, asked.fields)) }]
      : [];
  });
  return (seen: SeenRequest) =>
    wanted.some(({ template, json }) => template.endsWith(seen.request) && isDeepStrictEqual(json, seen.message));
}

/** One user before one printer. Gives what he was told wrongly. */
async function usePrinter(printer: Printer, random: Random, count: number) {
  const { machine, simulated, link } = printer;
  const wrong: string[] = [];
  for (let given = 0; given < count; given += 1) {
    await isConnected(printer);
    const pressed = pick(random, possiblePresses(link, random));
    // A turn without anything to press is used up, so fewer commands than COMMANDS_GIVEN may be
    // sent.
    if (!pressed) continue;
    disturbPrinter(printer, random);
    const { name, variable, isSo } = pressed;
    // Has to be worked out before the command runs, since the request can depend on the stored
    // broadcasts and those change meanwhile.
    const isOurs = isOf(pressed, link.dataStore.getState());
    // Marks where this command's requests begin. Only one command loop uses each printer, so all
    // that follows belongs to this turn.
    const from = simulated.requests.length;
    const wasSo = isSo(machine);
    const running = outcomeOf(runCommand(name, link, variable, { limits: LIMITS }));
    // One pause in five is followed within 300 ms by an abort of the same print, to test a command
    // that is overtaken.
    const isRegretted = name === 'pause' && random() < 0.2;
    if (isRegretted) await delay(random() * 300).then(() => abort(printer, variable as string));
    const outcome = await running;

    const heard = simulated.requests.slice(from);
    const carriedOut = heard.filter((seen) => seen.outcome === 'done' && isOurs(seen));
    // What the printer did for others after first hearing this command. If it heard none of ours,
    // findIndex gives -1 and the slice keeps the last request, which does no harm because the
    // check below also demands carriedOut.
    const later = heard.slice(heard.findIndex(isOurs)).filter((seen) => seen.outcome === 'done' && !isOurs(seen));
    // A "done" is also right if the printer was as wanted before or is so now, without a request
    // of ours. "Unknown" claims nothing, so only the last two checks can fail it. A regretted
    // pause may be followed by its abort, which is why it is exempt from the last.
    const faults = {
      '"done" without an effect': outcome === 'done' && carriedOut.length === 0 && !wasSo && !isSo(machine),
      '"refused" with an effect': outcome === 'refused' && carriedOut.length > 0,
      'done twice': !COMMANDS[name].isRepeatable && carriedOut.length > 1,
      'undone by an earlier command': carriedOut.length > 0 && later.length > 0 && !isRegretted,
    };
    for (const [fault, isMade] of Object.entries(faults)) {
      const told = heard.map((seen) => `${seen.request} ${JSON.stringify(seen.message)} ${seen.outcome}`);
      if (isMade)
        wrong.push(`${fault}: ${name} ${JSON.stringify(variable)}; ${machine.serial} heard ${told.join(', ')}`);
    }
  }
  return wrong;
}

const abort = ({ link }: Printer, printGuid: string) =>
  outcomeOf(runCommand('abort', link, printGuid, { limits: LIMITS }));

test(`tells truly what became of ${COMMANDS_GIVEN} commands under faults (SEED=${SEED})`, async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  jest.spyOn(console, 'log').mockImplementation(() => {});
  const world = await startWorld();
  const { printers, stop } = world;
  let isOver = false;
  // Runs beside the commands and is awaited only after isOver is set, as its loop would not end
  // before. The link gets SEED and the printers SEED + 1 to SEED + 10, so each draws its own
  // numbers.
  const disturbed = disturbLink(world, createRandom(SEED), () => isOver);
  const wrong = await Promise.all(
    printers.map((printer, index) =>
      usePrinter(printer, createRandom(SEED + index + 1), Math.ceil(COMMANDS_GIVEN / PRINTERS)),
    ),
  );
  isOver = true;
  // Lets the last disturbance finish and restore the link or the broker before the world is taken
  // down.
  await disturbed;
  resetPrintTransitions();
  await stop();
  expect(wrong.flat()).toEqual([]);
});
