import { fromBinary, type DescMessage, type Message } from '@bufbuild/protobuf';
import type { JetStreamManager } from '@nats-io/jetstream';
import { deferred, errors, type NatsConnection, type Subscription } from '@nats-io/nats-core';

import { natsLog } from '../../telemetry/appLog';
import { isNoRespondersError, isStreamNotFoundError, isTimeoutError } from '../broker/brokerErrors';
import type { BroadcastKey, BroadcastMessage, BroadcastTable } from '../services/modelServices';
import { onceClosed } from '../broker/onceClosed';
import { resolveSubject, streamNameForSubject, type SubjectParams } from '../services/subjects';

/** A handler for each wanted broadcast. Keys that the printer's model lacks are passed over. */
export type BroadcastHandlers = { [Key in BroadcastKey]?: (message: BroadcastMessage<Key>) => void };

export interface BroadcastSubscription {
  /** Succeeds once the broker has the subscription: what is published from then on arrives. */
  readonly ready: Promise<void>;
  unsubscribe(): void;
}

type MessageErrorHandler = (error: unknown, subject: string, data: Uint8Array) => void;

interface SubscribeOptions {
  onError?: (error: unknown) => void;
  onMessageError?: MessageErrorHandler;
}

export interface ReadRules {
  /** Ends the wait for an answer of the printer. */
  inTime: <T>(answer: Promise<T>) => Promise<T>;
  /** The subjects of which nothing can be read directly. Nobody refuses such a read, and nobody answers it. */
  indirect: Set<string>;
}

interface ReadOptions extends Partial<ReadRules> {
  /** All else that the printer says can wait behind these values. */
  areLong?: boolean;
  onMessageError?: MessageErrorHandler;
  /** Called when the read of a broadcast begins. What it returns is called once, when that read ends. */
  onRead?: (key: BroadcastKey) => (ok: boolean, bytes?: number) => void;
}

export interface ReadOutcome {
  key: BroadcastKey;
  subject: string;
  /** "empty": nothing was ever said there. "broken": it cannot be read. "missing": no stream holds the subject. */
  status: 'delivered' | 'empty' | 'broken' | 'missing';
}

interface WantedBroadcast {
  key: BroadcastKey;
  subject: string;
  schema: DescMessage;
  handle: (message: Message) => void;
}

type Retained = { data: Uint8Array } | null;

/** One pattern that covers all subjects, or null when their lengths differ. */
export function commonSubjectPattern(subjects: readonly string[]): string | null {
  const [first, ...others] = subjects.map((subject) => subject.split('.'));
  if (!first || others.some((tokens) => tokens.length !== first.length)) return null;
  return first.map((token, index) => (others.every((tokens) => tokens[index] === token) ? token : '*')).join('.');
}

export function subscribeBroadcastsCore(
  connection: NatsConnection,
  params: SubjectParams,
  table: BroadcastTable,
  handlers: BroadcastHandlers,
  { onError, onMessageError }: SubscribeOptions = {},
): BroadcastSubscription {
  const wanted = new Map(wantedBroadcasts(params, table, handlers).map((broadcast) => [broadcast.subject, broadcast]));
  const pattern = commonSubjectPattern([...wanted.keys()]);
  const subjects = pattern === null ? [...wanted.keys()] : [pattern];
  const subscriptions: Subscription[] = [];
  const ready = deferred<void>();
  ready.catch(() => {}); // nobody has to wait for it
  let isStopped = false;

  const stop = () => {
    isStopped = true;
    forgetConnection();
    subscriptions.forEach((subscription) => subscription.unsubscribe());
  };
  const fail = (error: unknown) => {
    if (isStopped) return;
    stop();
    onError?.(error);
    ready.reject(error instanceof Error ? error : new Error(String(error)));
  };
  const receive = (subject: string, data: Uint8Array) => {
    const broadcast = wanted.get(subject);
    if (broadcast) deliver(broadcast, data, onMessageError);
  };

  // A lost link ends a subscription without a word, and leaves a flush pending for ever.
  const forgetConnection = onceClosed(connection, fail);
  if (subjects.length > 0) natsLog.log(`broadcasts: subscribing ${subjects.join(', ')}`);
  try {
    for (const subject of subjects) {
      const callback = (error: Error | null, message: { subject: string; data: Uint8Array }) => {
        if (isStopped) return;
        if (error) fail(error);
        else receive(message.subject, message.data);
      };
      subscriptions.push(connection.subscribe(subject, { callback }));
    }
    const registered = subjects.length > 0 ? connection.flush() : Promise.resolve();
    registered.then(() => {
      if (!isStopped) ready.resolve();
    }, fail);
  } catch (error) {
    fail(error);
  }

  return {
    ready,
    unsubscribe() {
      stop();
      ready.reject(unsubscribedEarly());
    },
  };
}

/** Reads the retained last message of each wanted broadcast. Fails with the first failure that is not expected. */
export async function fetchLastBroadcasts(
  manager: Promise<JetStreamManager>,
  params: SubjectParams,
  table: BroadcastTable,
  handlers: BroadcastHandlers,
  { inTime = (answer) => answer, indirect = new Set(), areLong = false, onMessageError, onRead }: ReadOptions = {},
): Promise<ReadOutcome[]> {
  const wanted = wantedBroadcasts(params, table, handlers);
  if (wanted.length === 0) return [];
  const jsm = await manager;
  const reads = wanted.map((broadcast) => ({ broadcast, finish: onRead?.(broadcast.key) }));
  const readDirectly = async (subject: string): Promise<Retained> => {
    if (indirect.has(subject)) throw new errors.TimeoutError(); // as it would end
    return jsm.direct.getMessage(streamNameForSubject(subject), { last_by_subj: subject });
  };
  const firstReads = wanted.map(({ subject }) => readDirectly(subject));
  const answers = firstReads.map((read) => inTime(read).catch(unlessRefused));
  const everyAnswer = Promise.allSettled(answers);

  // Looking streams up is slow and rarely needed: it waits until the fast reads are through.
  async function readRetained(subject: string, index: number): Promise<Retained | 'missing'> {
    const answer = await answers[index]!;
    if (answer !== 'unanswered') return answer;
    const failed = (await everyAnswer).find((read) => read.status === 'rejected');
    if (failed) throw failed.reason;
    const ask: ReadRules['inTime'] = areLong ? (asked) => asked : inTime;
    const stream = await ask(findStream(jsm, subject));
    if (stream === null) return 'missing';
    const takesDirectReads = async () =>
      stream === streamNameForSubject(subject) && (await ask(jsm.streams.info(stream))).config.allow_direct;
    if (!indirect.has(subject) && !(await takesDirectReads())) indirect.add(subject);
    // What was asked while the printer's own link was down is lost, and what it is slow to send still comes.
    const again = indirect.has(subject)
      ? jsm.streams.getMessage(stream, { last_by_subj: subject })
      : readDirectly(subject);
    return Promise.race([firstReads[index]!.catch(() => again), again]);
  }

  return Promise.all(
    reads.map(async ({ broadcast, finish }, index): Promise<ReadOutcome> => {
      const { key, subject } = broadcast;
      let message: Retained | 'missing';
      try {
        message = await readRetained(subject, index);
      } catch (error) {
        finish?.(false);
        throw error;
      }
      if (message === 'missing' || message === null) {
        finish?.(true);
        return { key, subject, status: message ?? 'empty' };
      }
      finish?.(true, message.data.length);
      return { key, subject, status: deliver(broadcast, message.data, onMessageError) ? 'delivered' : 'broken' };
    }),
  );
}

function wantedBroadcasts(
  params: SubjectParams,
  table: BroadcastTable,
  handlers: BroadcastHandlers,
): WantedBroadcast[] {
  return (Object.keys(handlers) as BroadcastKey[]).flatMap((key) => {
    const entry = table[key];
    // The table decodes each key's messages as the type that its handler takes.
    const handle = handlers[key] as ((message: Message) => void) | undefined;
    if (!entry || !handle) return [];
    return [{ key, subject: resolveSubject(entry.template, params), schema: entry.schema, handle }];
  });
}

/** Whether the message was decoded and handled. */
function deliver(
  { subject, schema, handle }: WantedBroadcast,
  data: Uint8Array,
  onError?: MessageErrorHandler,
): boolean {
  try {
    handle(fromBinary(schema, data));
    return true;
  } catch (error) {
    try {
      onError?.(error, subject, data);
    } catch {
      // A bad message costs only itself, also when its reporter fails.
    }
    return false;
  }
}

function unlessRefused(error: unknown): 'unanswered' {
  if (isNoRespondersError(error) || isTimeoutError(error)) return 'unanswered';
  throw error;
}

/** Null when no stream holds the subject. */
async function findStream(jsm: JetStreamManager, subject: string): Promise<string | null> {
  try {
    return await jsm.streams.find(subject);
  } catch (error) {
    if (isStreamNotFoundError(error)) return null;
    throw error;
  }
}

function unsubscribedEarly(): Error {
  return Object.assign(new Error('unsubscribed before setup completed'), { name: 'AbortError' });
}
