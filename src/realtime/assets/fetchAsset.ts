import { jetstream } from '@nats-io/jetstream';
import type { NatsConnection } from '@nats-io/nats-core';
import { Objm, type ObjectStore } from '@nats-io/obj';

import { readStreamWithProgress } from '../../lib/chunkCollector';
import { createConcurrencyLimit } from '../../lib/concurrencyLimit';
import type { NatsObjectStoreReference } from '../../protocol/velmarin/devlane/shared/v1/nats_object_store_reference_pb';
import { beginRequest } from '../../telemetry/requestLog';
import { natsLog } from '../../telemetry/appLog';
import { isConnectionTeardownError, isJetStreamUnavailableError, NatsNotConnectedError } from '../broker/brokerErrors';
import { getJetStreamDomain, type DevlaneModelId } from '../services/subjects';
import { AssetMissingError, AssetTruncatedError, PrinterUnreachableError } from './assetErrors';
import { forgetInterruptedPull, tryPullObject, type ObjectSource } from './pullObject';
import { AssetReadStalledError, guardProgress, raceStall } from './stallGuard';
import { watchLink } from './watchLink';

const MAX_CONCURRENT_READS = 4;
const STALL_MS = 30_000;
const LARGE_OBJECT_BYTES = 1_048_576;
const MAX_LINKS = 8;

const limitReads = createConcurrencyLimit(MAX_CONCURRENT_READS);

export interface FetchAssetOptions {
  signal?: AbortSignal;
}

/** Reads an object of the printer's object store whole into memory. */
export async function fetchAsset(
  connection: NatsConnection,
  natsSerial: string,
  { bucket, name }: Pick<NatsObjectStoreReference, 'bucket' | 'name'>,
  model: DevlaneModelId,
  { signal }: FetchAssetOptions = {},
): Promise<Uint8Array<ArrayBuffer>> {
  if (!bucket || !name) throw new AssetMissingError('Asset reference missing bucket/name');
  const domain = getJetStreamDomain(natsSerial, model);
  const endRequest = beginRequest('asset', bucket, natsSerial);
  const link = watchLink(connection);
  try {
    const source = { connection, domain, bucket, name, unlessLost: link.unlessLost };
    const bytes = await limitReads(() => readObject(source), { signal });
    endRequest({ ok: true, bytes: bytes.length });
    return bytes;
  } catch (error) {
    endRequest({ ok: false });
    throw error;
  } finally {
    link.forget();
  }
}

async function readObject(source: ObjectSource): Promise<Uint8Array<ArrayBuffer>> {
  const { name, bucket } = source;
  try {
    assertOpen(source.connection);
    const store = await openObjectStore(source);
    const bytes = (await tryPull(source, store)) ?? (await readWithStore(source, store));
    if (bytes) return bytes;
  } catch (error) {
    throw toAssetError(error, source);
  }
  throw new AssetMissingError(`Asset "${name}" not found in bucket "${bucket}"`);
}

async function tryPull(source: ObjectSource, store: ObjectStore): Promise<Uint8Array<ArrayBuffer> | null> {
  try {
    return await tryPullObject(source, await store.info(source.name));
  } catch (error) {
    if (isConnectionTeardownError(error) || isJetStreamUnavailableError(error)) throw error;
    natsLog.warn(`Pulling object "${source.name}" threw — falling back to os.get()`, error);
    return null;
  }
}

/** The store's own streaming read. Null when there is no such object. */
async function readWithStore(source: ObjectSource, store: ObjectStore): Promise<Uint8Array<ArrayBuffer> | null> {
  const { connection, name, domain, unlessLost } = source;
  assertOpen(connection);
  const object = await followLinks(source, store);
  const result = object && (await object.store.get(object.name));
  if (!result) return null;
  const { size, chunks } = result.info;
  const read = readStreamWithProgress(result.data, { key: name, total: size });
  const bytes = await guardProgress(name, unlessLost(read), STALL_MS);
  if (size > LARGE_OBJECT_BYTES) {
    natsLog.log(`object read: "${name}" ${size}B in ${chunks} chunks from ${domain ?? 'the default domain'}`);
  }
  const failure = await raceStall(result.error, STALL_MS, `object "${name}" completion`);
  if (failure) throw failure;
  if (bytes.length !== size) {
    throw new AssetTruncatedError(`object "${name}" truncated: got ${bytes.length}B of ${size}B`);
  }
  forgetInterruptedPull(source);
  return bytes;
}

/** Finds the object that a stored link stands for. The store would follow one that leads back to itself for ever. */
async function followLinks(source: ObjectSource, store: ObjectStore) {
  let object = { store, name: source.name };
  for (let links = 0; links <= MAX_LINKS; links += 1) {
    const link = (await object.store.info(object.name))?.options?.link;
    if (!link) return object;
    if (!link.name) return null;
    object = { store: await openObjectStore({ ...source, bucket: link.bucket }), name: link.name };
  }
  return null;
}

function toAssetError(error: unknown, source: ObjectSource): Error {
  const { name, bucket } = source;
  const domain = source.domain ?? 'the default domain';
  if (error instanceof NatsNotConnectedError) return error;
  if (isConnectionTeardownError(error)) return new NatsNotConnectedError(`Connection went away reading "${name}"`);
  if (error instanceof AssetReadStalledError || isJetStreamUnavailableError(error)) {
    const message = error instanceof Error ? error.message : String(error);
    return new PrinterUnreachableError(`Printer stopped answering reading "${name}" from ${domain}: ${message}`);
  }
  natsLog.warn(`Failed to fetch blob "${name}" from ${domain}`, error);
  forgetObjectStore(source);
  if (error instanceof AssetTruncatedError) return error;
  return new AssetMissingError(`Asset "${name}" not found in bucket "${bucket}"`);
}

function assertOpen(connection: NatsConnection): void {
  if (connection.isClosed() || connection.isDraining()) {
    throw new NatsNotConnectedError('Connection is draining or closed');
  }
}

const openStores = new WeakMap<NatsConnection, Map<string, Promise<ObjectStore>>>();

function openObjectStore(source: ObjectSource): Promise<ObjectStore> {
  const { connection, domain, bucket } = source;
  const stores = openStores.get(connection) ?? new Map<string, Promise<ObjectStore>>();
  openStores.set(connection, stores);
  const key = storeKey(source);
  const known = stores.get(key);
  if (known) return known;
  const opening = new Objm(jetstream(connection, { domain })).open(bucket);
  stores.set(key, opening);
  opening.catch(() => {
    if (stores.get(key) === opening) stores.delete(key);
  });
  return opening;
}

function forgetObjectStore(source: ObjectSource): void {
  openStores.get(source.connection)?.delete(storeKey(source));
}

function storeKey({ domain, bucket }: ObjectSource): string {
  return `${domain ?? ''}:${bucket}`;
}
