import { DeliverPolicy, jetstream, type Consumer, type JsMsg } from '@nats-io/jetstream';
import type { NatsConnection } from '@nats-io/nats-core';
import type { ObjectInfo } from '@nats-io/obj';

import { createChunkCollector, yieldToEventLoop, type ChunkCollector } from '../../lib/chunkCollector';
import { getProgressGeneration } from '../../lib/downloadProgress';
import { createSha256 } from '../../platform/sha256';
import type { Sha256 } from '../../platform/sha256Types';
import { natsLog } from '../../telemetry/appLog';
import { objectTrafficOf } from '../broker/objectTraffic';
import { parseSha256Digest, sameBytes } from './objectDigest';
import { raceStall } from './stallGuard';
import type { LinkWatch } from './watchLink';

const STALL_MS = 30_000;

export interface ObjectSource {
  connection: NatsConnection;
  /** absent: the broker's default domain */
  domain: string | undefined;
  bucket: string;
  name: string;
  unlessLost: LinkWatch['unlessLost'];
}

interface Pull {
  key: string;
  nuid: string;
  nextSeq: number;
  collector: ChunkCollector;
  hash: Sha256;
}

/** The one download that stopped half-way, to go on with when it is asked for again. */
let interrupted: Pull | null = null;

export function forgetInterruptedPull(source: ObjectSource): void {
  if (interrupted?.key === keyOf(source)) interrupted = null;
}

/** The generation moves at sign-out, so that nobody goes on with what another user had loaded. */
function keyOf({ domain, bucket, name }: ObjectSource): string {
  return `${getProgressGeneration()}:${domain ?? ''}:${bucket}:${name}`;
}

/**
 * Reads the object chunk by chunk, so that a lost link costs only what is still missing, and checks its digest. Null
 * when that is not possible or did not give the right bytes: the object is then read in the ordinary way.
 */
export async function tryPullObject(
  source: ObjectSource,
  info: ObjectInfo | null,
): Promise<Uint8Array<ArrayBuffer> | null> {
  const digest = info && !info.deleted && !info.options?.link ? parseSha256Digest(info.digest) : null;
  if (!info || !digest) return null;
  if (info.size === 0) return new Uint8Array();

  const pull = startPull(source, info);
  await pullChunks(source, info, pull);
  const { name } = source;
  const bytes = pull.collector.finish();
  if (bytes.length !== info.size) {
    natsLog.warn(`Pulled object "${name}" short: got ${bytes.length}B of ${info.size}B — falling back to os.get()`);
    return null;
  }
  if (!sameBytes(await pull.hash.digest(bytes), digest)) {
    natsLog.warn(`Pulled object "${name}" failed its SHA-256 check (${bytes.length}B) — falling back to os.get()`);
    return null;
  }
  return bytes;
}

function startPull(source: ObjectSource, info: ObjectInfo): Pull {
  const key = keyOf(source);
  // An object that was replaced meanwhile has another nuid and starts from its beginning.
  if (interrupted?.key === key && interrupted.nuid === info.nuid) {
    const pull = interrupted;
    interrupted = null;
    pull.collector.republish();
    const received = `${pull.collector.received}B of ${info.size}B`;
    natsLog.log(`Resuming object "${source.name}" at ${received} (stream seq ${pull.nextSeq})`);
    return pull;
  }
  return {
    key,
    nuid: info.nuid,
    nextSeq: 0,
    collector: createChunkCollector(source.name, info.size),
    hash: createSha256(),
  };
}

async function pullChunks(source: ObjectSource, info: ObjectInfo, pull: Pull) {
  const { connection, domain, bucket, name, unlessLost } = source;
  const consumer = await jetstream(connection, { domain }).consumers.get(`OBJ_${bucket}`, {
    filter_subjects: `$O.${bucket}.C.${info.nuid}`,
    ...(pull.nextSeq > 0 && { deliver_policy: DeliverPolicy.StartSequence, opt_start_seq: pull.nextSeq }),
  });
  try {
    let { num_pending: left } = await consumer.info(true);
    // the object's own record may lack the number of its chunks
    const chunkBytes = Math.ceil((info.size - pull.collector.received) / Math.max(1, left));
    while (left > 0 && pull.collector.received < info.size) {
      left = await objectTrafficOf(connection).share({ chunkBytes, chunks: left }, (chunks) =>
        pullBatch(consumer, { chunks, unlessLost, label: `chunk pull for "${name}"`, size: info.size }, pull),
      );
    }
  } finally {
    const { received } = pull.collector;
    const isPartial = received > 0 && received < info.size && pull.nextSeq > 0;
    if (isPartial && pull.key === keyOf(source)) interrupted = pull;
    else if (interrupted?.key === pull.key) interrupted = null;
    consumer.delete().catch(() => {}); // it runs out by itself
  }
}

interface BatchOptions {
  chunks: number;
  unlessLost: LinkWatch['unlessLost'];
  label: string;
  size: number;
}

/** Gives how many chunks the printer has after these. */
async function pullBatch(consumer: Consumer, options: BatchOptions, pull: Pull): Promise<number> {
  const { chunks, unlessLost, label, size } = options;
  // The client gives a batch up when nothing comes for as long as it is valid.
  const batch = await consumer.fetch({ max_messages: chunks, expires: STALL_MS });
  const messages = batch[Symbol.asyncIterator]();
  let left = 0;
  try {
    while (pull.collector.received < size) {
      const next: IteratorResult<JsMsg> = await raceStall(unlessLost(messages.next()), STALL_MS, label);
      if (next.done) break;
      const { data, seq, info } = next.value;
      left = info.pending;
      if (data.length === 0) continue;
      pull.hash.update(data);
      const isPublished = pull.collector.push(data);
      pull.nextSeq = seq + 1;
      if (isPublished && pull.collector.received < size) await yieldToEventLoop();
    }
  } finally {
    batch.stop();
  }
  return left;
}
