import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { create, fromBinary, toBinary, toJson, type DescMessage, type JsonValue } from '@bufbuild/protobuf';
import { jetstream, jetstreamManager } from '@nats-io/jetstream';
import { wsconnect, type Msg } from '@nats-io/nats-core';
import { Objm } from '@nats-io/obj';
import WebSocket from 'ws';
import { ReplyError } from '../../src/protocol/velmarin/devlane/shared/v1/reply_error_pb';
import { reportEarlyClose } from '../../src/realtime/broker/reportEarlyClose';
import { type BroadcastKey, broadcastsFor } from '../../src/realtime/services/modelServices';
import { normalizeSerial, streamNameForSubject, type DevlaneModelId } from '../../src/realtime/services/subjects';
import { subjectRoot, type Broker } from '../broker';
import { attributesNow, contentsOf } from './broadcasts';
import { commandsOf, Refusal, requestsOf } from './commands';
import { saidByHabit } from './habits';
import { FILM_NAME, JOB_GUIDS, MEDIA_BUCKET, PHOTO_NAME, thumbnailName } from './jobLibrary';
import { tick, type Machine } from './machine';

export type Pace = {
  /** Length of a printer's step. 0 lets its time stand still. */
  tickMs: number;
  /** How much faster than on the clock a print gets ahead. */
  speed: number;
};

/** What happens to the next requests. */
export type PrinterFault = {
  /** How many requests it meets; once by default. */
  count?: number;
  /** Only requests whose subject ends so, such as "print.request.pause". */
  request?: string;
  delayMs?: number;
  /** The printer does not hear the request. */
  ignore?: boolean;
  /** The printer does as asked, and its reply gets lost. */
  loseReply?: boolean;
  refuse?: keyof typeof ReplyError;
};

export type SeenRequest = { request: string; message: JsonValue; outcome: string };

export type SimulatedPrinter = Awaited<ReturnType<typeof startSimulatedPrinter>>;

const HEARTBEAT_MS = 30_000;
const PHOTO_MS = 1500;
/** For each request of a printer to the broker, also on a busy machine. */
const JETSTREAM_OPTIONS = { timeout: 60_000 };
/** What the app listens to, and every printer says. */
const LIGHT_BROADCASTS: ReadonlySet<string> = new Set<BroadcastKey>([
  'statusUpdated',
  'physicalStatusUpdated',
  'activeNotificationEventsUpdated',
  'jobsUpdated',
  'jobDownloadsUpdated',
  'printQueueUpdated',
  'printHistoryUpdated',
  'favoritesUpdated',
  'deviceInfoUpdated',
  'firmwareInfoUpdated',
  'firmwareUpdateAvailabilityChanged',
]);
const medium = (name: string) => readFileSync(join(__dirname, name === FILM_NAME ? '../videos' : '../pictures', name));

async function openSocket(url: string) {
  // Node 20 has no WebSocket of its own
  const socket = new WebSocket(url) as unknown as globalThis.WebSocket;
  reportEarlyClose(socket);
  return { socket, encrypted: false };
}

/**
 * Brings a machine to the broker: its broadcasts with their retained last values, its pictures, its answers. Of many
 * printers each is light: it says only what every printer says and the app listens to, and has no pictures.
 */
export async function startSimulatedPrinter(
  broker: Broker,
  machine: Machine,
  model: DevlaneModelId,
  pace: Pace,
  { isLight = false } = {},
) {
  const serial = normalizeSerial(machine.serial);
  const root = subjectRoot({ model, serial });
  const connection = await wsconnect({
    ...broker.printerLogin(serial),
    wsFactory: openSocket,
  });
  const streams = (await jetstreamManager(connection, JETSTREAM_OPTIONS)).streams;
  const storage = isLight ? 'memory' : 'file';
  const broadcasts = Object.entries(broadcastsFor(model).broadcastMeta).filter(
    ([key]) => !isLight || LIGHT_BROADCASTS.has(key),
  );
  const table = broadcasts.map(([key, { template, schema }]) => ({
    key,
    schema: schema as DescMessage,
    subject: `${root}.${template.split('{serialization_format}.')[1]}`,
  }));

  const faults: (PrinterFault & { count: number })[] = [];
  const requests: SeenRequest[] = [];
  const published = new Map<string, string>();
  let isSilent = false;

  function broadcastOf(key: string) {
    const entry = table.find((candidate) => candidate.key === key);
    if (!entry) throw new Error(`No broadcast ${key}; there are ${table.map((candidate) => candidate.key).join(', ')}`);
    return entry;
  }

  /** Says what has changed since it was last said. */
  function publishChanges() {
    if (isSilent || connection.isClosed()) return;
    const contents: Record<string, Record<string, unknown> | undefined> = saidByHabit(
      machine,
      contentsOf(machine),
      (key) => published.has(key),
    );
    for (const { key, schema, subject } of table) {
      const content = contents[key];
      if (!content) continue;
      const bytes = Buffer.from(toBinary(schema, create(schema, content))).toString('latin1');
      if (published.get(key) === bytes) continue;
      published.set(key, bytes);
      const message = toBinary(schema, create(schema, { ...content, attributes: attributesNow() }));
      const delayMs = machine.habits.latenessMs?.[key as BroadcastKey];
      if (!delayMs) connection.publish(subject, message);
      else setTimeout(() => !connection.isClosed() && connection.publish(subject, message), delayMs);
    }
  }

  async function takePhoto(guid: string) {
    await delay(Math.min(PHOTO_MS, pace.tickMs || PHOTO_MS));
    const name = `${guid}.png`;
    await media.putBlob({ name }, medium(PHOTO_NAME));
    const photo = {
      image: { bucket: MEDIA_BUCKET, name },
      capturedAt: attributesNow().timestamp,
      contentType: 'image/png',
    };
    endPhoto(guid, { case: 'photo', value: photo });
  }

  function endPhoto(photoRequestGuid: string, result: object) {
    const { schema, subject } = broadcastOf('photoRequestFinished');
    const message = { attributes: attributesNow(), photoRequestGuid, result };
    connection.publish(subject, toBinary(schema, create(schema, message)));
  }

  const photoAsked = (guid: string) => {
    takePhoto(guid).catch((error: unknown) => console.error('[localcloud] photo', error));
  };
  const commands: Record<string, ((request: never) => unknown) | undefined> = commandsOf(machine, photoAsked);
  const known = new Map(
    Object.entries(requestsOf(model)).map(([name, entry]) => [
      entry.template.split('{serialization_format}.')[1],
      { name, ...entry },
    ]),
  );

  function takeFault(request: string): PrinterFault | undefined {
    const fault = faults.find(({ request: wanted = '' }) => request.endsWith(wanted));
    if (!fault) return undefined;
    fault.count -= 1;
    if (fault.count <= 0) faults.splice(faults.indexOf(fault), 1);
    return fault;
  }

  async function answer(message: Msg) {
    const tail = message.subject.slice(root.length + 1);
    const entry = known.get(tail);
    if (!entry) return;
    const request = fromBinary(entry.request as DescMessage, message.data);
    const seen: SeenRequest = {
      request: tail,
      message: toJson(entry.request as DescMessage, request),
      outcome: 'ignored',
    };
    requests.push(seen);
    const fault = takeFault(tail);
    if (isSilent || fault?.ignore) return;
    let arm: unknown;
    try {
      if (fault?.refuse) throw new Refusal(ReplyError[fault.refuse], 'A refusal on request');
      const command = commands[entry.name];
      if (!command) throw new Refusal(ReplyError.UNKNOWN_REQUEST_TYPE, 'The simulated printer does not know this');
      arm = command(request as never);
      seen.outcome = 'done';
    } catch (error) {
      if (!(error instanceof Refusal)) throw error;
      arm = { case: 'failure', value: { replyError: error.replyError, errorMessage: error.message } };
      seen.outcome = ReplyError[error.replyError];
    }
    publishChanges();
    if (fault?.delayMs) await delay(fault.delayMs);
    const replySchema = entry.reply as DescMessage;
    if (!fault?.loseReply) message.respond(toBinary(replySchema, create(replySchema, { reply: arm })));
  }

  const config = { storage, max_msgs_per_subject: 1, allow_direct: true } as const;
  await Promise.all(
    table.map(({ subject }) => streams.add({ ...config, name: streamNameForSubject(subject), subjects: [subject] })),
  );
  const media = await new Objm(jetstream(connection, JETSTREAM_OPTIONS)).create(MEDIA_BUCKET, { storage });
  const files = isLight ? [] : [...JOB_GUIDS.map(thumbnailName), PHOTO_NAME, FILM_NAME];
  await Promise.all(files.map((name) => media.putBlob({ name }, medium(name))));
  connection.subscribe(`${root}.*.request.*`, {
    callback: (error, message) => {
      if (!error) answer(message).catch((failure: unknown) => console.error('[localcloud]', message.subject, failure));
    },
  });
  publishChanges();
  await connection.flush();

  const step = () => {
    // to look for what has changed takes long, and most printers stand still
    if (tick(machine, pace.tickMs * pace.speed)) publishChanges();
  };
  const clock = pace.tickMs > 0 ? setInterval(step, pace.tickMs) : undefined;
  const heartbeat = setInterval(() => {
    published.delete('statusUpdated');
    publishChanges();
  }, HEARTBEAT_MS);
  void (async () => {
    // what was said while the broker was away got lost
    for await (const { type } of connection.status()) {
      if (type !== 'reconnect') continue;
      published.clear();
      publishChanges();
    }
  })();

  return {
    requests,
    publishChanges,
    photoAsked,
    /** Tells everybody that it could not take a photo. */
    failPhoto: (guid: string) =>
      endPhoto(guid, {
        case: 'failure',
        value: { replyError: ReplyError.REQUEST_FAILURE, errorMessage: 'No picture' },
      }),
    failNext: (fault: PrinterFault) => faults.push({ ...fault, count: fault.count ?? 1 }),
    /** A silent printer neither speaks nor answers, though the broker still knows it. */
    setSilent(silent: boolean) {
      isSilent = silent;
      publishChanges();
    },
    /** Whoever has been without power says all anew. */
    restart() {
      published.clear();
      publishChanges();
    },
    dropStream: (key: string) => streams.delete(streamNameForSubject(broadcastOf(key).subject)),
    /** As if it had never said this. It does so again when it has anything to say. */
    async forget(key: string) {
      await streams.purge(streamNameForSubject(broadcastOf(key).subject));
      published.delete(key);
    },
    /** Says something that nobody can read. */
    async garble(key: string) {
      connection.publish(broadcastOf(key).subject, Uint8Array.of(0x12, 0xff));
      await connection.flush();
    },
    /** The object is gone, or its last part is. */
    async breakObject(name: string, how: 'missing' | 'cut') {
      const info = await media.info(name);
      if (!info) throw new Error(`No object ${name}`);
      if (how === 'missing') {
        await media.delete(name);
        return;
      }
      const stream = `OBJ_${MEDIA_BUCKET}`;
      const last = await streams.getMessage(stream, { last_by_subj: `$O.${MEDIA_BUCKET}.C.${info.nuid}` });
      if (last) await streams.deleteMessage(stream, last.seq);
    },
    async stop() {
      clearInterval(clock);
      clearInterval(heartbeat);
      await connection.close();
    },
  };
}
