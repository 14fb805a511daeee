import { fromBinary } from '@bufbuild/protobuf';
import { jetstreamManager } from '@nats-io/jetstream';
import { wsconnect, type NatsConnection } from '@nats-io/nats-core';
import { ReplyError } from '../../src/protocol/velmarin/devlane/shared/v1/reply_error_pb';
import { Status_UserFacingState as State } from '../../src/protocol/velmarin/devlane/tavocielo/v1/status_pb';
import { ask, sendRequest, type PrinterRequest } from '../../src/realtime/services/sendRequest';
import { broadcastMeta } from '../../src/realtime/services/tavocieloService';
import { resolveSubject, streamNameForSubject, SubjectRouting } from '../../src/realtime/services/subjects';
import { startBroker, type Broker } from '../broker';
import { createMachine, type Machine } from './machine';
import { queue } from './scenes';
import { startSimulatedPrinter, type Pace, type SimulatedPrinter } from './simulatedPrinter';

jest.setTimeout(30_000);

const FAST = { tickMs: 5, speed: 1_000_000 };
const STANDING_STILL = { tickMs: 0, speed: 0 };

let broker: Broker;
let machine: Machine;
let printer: SimulatedPrinter;
let link: NatsConnection;

async function start(pace: Pace) {
  broker = await startBroker();
  broker.addPrinter('tavocielo', 'test_1');
  await broker.apply();
  machine = createMachine({ serial: 'TEST-1', alias: 'Test', machineTypeId: 'CIEL-1-0', model: 'tavocielo' });
  queue(machine, ['gear', 'lattice']);
  printer = await startSimulatedPrinter(broker, machine, 'tavocielo', pace);
  link = await wsconnect(broker.printerLogin('test_1'));
}

afterEach(async () => {
  await link.close();
  await printer.stop();
  await broker.close();
});

const send = (request: PrinterRequest, timeoutMs?: number) =>
  sendRequest(link, 'tavocielo', 'TEST-1', request, timeoutMs);

const subjectOf = (key: keyof typeof broadcastMeta) =>
  resolveSubject(broadcastMeta[key].template, new SubjectRouting('TEST-1').toSubjectParams());

/** The states that the printer reports, until the wanted one. */
async function statesUntil(wanted: State): Promise<State[]> {
  const states: State[] = [];
  for await (const { data } of link.subscribe(subjectOf('statusUpdated'))) {
    const state = fromBinary(broadcastMeta.statusUpdated.schema, data).status!.userFacingState;
    if (states.at(-1) !== state) states.push(state);
    if (state === wanted) break;
  }
  return states;
}

test('prints a job from the queue through all its states and keeps it in the history', async () => {
  await start(FAST);
  const states = statesUntil(State.FINISHED);
  const queueItemGuid = machine.queue[0]!.guid;
  const { reply } = await send(ask('requestStartJobFromQueue', { queueItemGuid }));
  expect(reply.case).toBe('jobStarted');
  expect(await states).toEqual([State.PREPRINT, State.PRINTING, State.FINISHED]);

  await link.flush();
  const { streams } = await jetstreamManager(link);
  const subject = subjectOf('printHistoryUpdated');
  const retained = await streams.getMessage(streamNameForSubject(subject), { last_by_subj: subject });
  const { history } = fromBinary(broadcastMeta.printHistoryUpdated.schema, retained!.data);
  expect(history.map(({ jobGuid }) => jobGuid)).toEqual(['gear']);
  expect(machine.queue.map(({ jobGuid }) => jobGuid)).toEqual(['lattice']);
});

test('refuses what a printer in its state cannot do, and counts every request', async () => {
  await start(STANDING_STILL);
  const outcome = async (request: PrinterRequest) => {
    const { reply } = await send(request);
    return reply.case === 'failure' ? ReplyError[(reply.value as { replyError: ReplyError }).replyError] : reply.case;
  };
  const pause = (printGuid: string) => outcome(ask('requestPausePrint', { printGuid }));
  const startQueued = (index: number) =>
    outcome(ask('requestStartJobFromQueue', { queueItemGuid: machine.queue[index]!.guid }));

  expect(await pause('unknown')).toBe('REQUESTED_DATA_NOT_FOUND');
  expect(await startQueued(1)).toBe('REQUEST_FAILURE');
  expect(await startQueued(0)).toBe('jobStarted');
  const printGuid = machine.print!.guid;
  expect(await startQueued(0)).toBe('TASK_REQUEST_IN_PROGRESS');
  expect(await pause(printGuid)).toBe('INVALID_STATE_FOR_REQUEST');
  printer.failNext({ request: 'print.request.abort', refuse: 'REQUEST_TIMEOUT' });
  const abort = () => outcome(ask('requestAbortPrint', { printGuid }));
  expect(await abort()).toBe('REQUEST_TIMEOUT');
  expect(await abort()).toBe('printAborted');

  expect(printer.requests.map(({ request }) => request.split('.').at(-1))).toEqual([
    'pause',
    'start_job',
    'start_job',
    'start_job',
    'pause',
    'abort',
    'abort',
  ]);
});

test('does as asked when only the reply is lost, and nothing when it did not hear', async () => {
  await start(FAST);
  const queueItemGuid = machine.queue[0]!.guid;
  const startJob = () => send(ask('requestStartJobFromQueue', { queueItemGuid }), 100);
  printer.failNext({ ignore: true });
  await expect(startJob()).rejects.toMatchObject({ name: 'TimeoutError' });
  expect(machine.print).toBeNull();
  printer.failNext({ loseReply: true });
  const states = statesUntil(State.PRINTING);
  await expect(startJob()).rejects.toMatchObject({ name: 'TimeoutError' });
  expect(await states).toContain(State.PREPRINT);
});

test('comes back to a broker that has refused its sign-in again and again', async () => {
  await start(FAST);
  const account = broker.printers.get('test_1')!;
  await link.close();
  await broker.stop();
  broker.printers.delete('test_1');
  broker.addUser('ada', []); // with nobody to tell apart, a broker lets everybody in
  await broker.start();
  await broker.signInsRefused(4);
  broker.printers.set('test_1', account);
  await broker.apply();

  link = await wsconnect(broker.printerLogin('test_1'));
  const states = statesUntil(State.ERROR);
  await link.flush();
  // it may be back already, and has said how it is
  machine.activity = 'error';
  printer.publishChanges();
  await expect(states).resolves.toContain(State.ERROR);
});
