import { setTimeout as delay } from 'node:timers/promises';
import { jetstream } from '@nats-io/jetstream';
import { wsconnect } from '@nats-io/nats-core';
import { Objm } from '@nats-io/obj';
import type { Page } from 'playwright-core';
import WebSocket from 'ws';

import { startBroker } from '../localcloud/broker';
import { startSimulatedPrinter } from '../localcloud/printers/simulatedPrinter';
import { resolveSubject, SubjectRouting } from '../src/realtime/services/subjects';
import { broadcastMeta } from '../src/realtime/services/tavocieloService';
import { measure, withMeasuringPage } from './browser';
import { broadcastBytes, busyPrinter } from './busyPrinter';
import type { Figure } from './figures';
import { heapSize, watchLoad } from './processorTime';

const USER = 'ada';
const SERIALS = ['heron', 'otter', 'finch', 'badger', 'dormouse', 'wren'];
const MEGABYTE = 1024 * 1024;
const VIDEO_BYTES = 5 * MEGABYTE;

const MESSAGES_PER_SECOND = 100;
const LOAD_MS = 10_000;

const FLOOD = { bursts: 10, messagesPerBurst: 36_000 };

/** Six printers that print, on a real broker. Their time stands still, so that they say only what they are told to. */
async function startPrinters() {
  const broker = await startBroker();
  for (const serial of SERIALS) broker.addPrinter('tavocielo', serial);
  broker.addUser(USER, SERIALS);
  await broker.apply();
  const printers = await Promise.all(
    SERIALS.map(async (serial) => {
      const machine = busyPrinter(8, 8, serial);
      const simulated = await startSimulatedPrinter(broker, machine, 'tavocielo', { tickMs: 0, speed: 0 });
      const connection = await wsconnect({
        ...broker.printerLogin(serial),
        // Node 20 has no WebSocket of its own
        wsFactory: async (url) => ({ socket: new WebSocket(url) as unknown as globalThis.WebSocket, encrypted: false }),
      });
      const subject = resolveSubject(
        broadcastMeta.statusUpdated.template,
        new SubjectRouting(serial).toSubjectParams(),
      );
      const statuses = Array.from({ length: 100 }, (_, index) => broadcastBytes(machine, 'statusUpdated', index / 100));
      return {
        connection,
        sayStatus: (number: number) => connection.publish(subject, statuses[number % statuses.length]),
        /** Keeping the last message costs the broker more than passing it on. */
        stopRetaining: () => simulated.dropStream('statusUpdated'),
        async stop() {
          await simulated.stop();
          await connection.close();
        },
      };
    }),
  );
  return {
    broker,
    printers,
    async stop() {
      await Promise.all(printers.map((printer) => printer.stop()));
      await broker.close();
    },
  };
}

type Printers = Awaited<ReturnType<typeof startPrinters>>['printers'];

/** The share of the time in which the page's thread is at work while the printers talk. */
async function steadyLoad(page: Page, printers: Printers): Promise<number> {
  const readLoad = await watchLoad(page);
  const startedAt = performance.now();
  let sent = 0;
  while (performance.now() - startedAt < LOAD_MS) {
    await delay(1000 / MESSAGES_PER_SECOND);
    const due = ((performance.now() - startedAt) / 1000) * MESSAGES_PER_SECOND;
    for (; sent < due; sent += 1) printers[sent % printers.length]!.sayStatus(sent);
  }
  const { busyMs, passedMs } = await readLoad();
  return busyMs / passedMs;
}

/** How much more memory the page holds after the flood than before. A first burst fills what is filled only once. */
async function memoryGrowth(page: Page, printers: Printers): Promise<number> {
  await Promise.all(printers.map((printer) => printer.stopRetaining()));
  await floodOnce(page, printers);
  const before = await heapSize(page);
  for (let burst = 0; burst < FLOOD.bursts; burst += 1) await floodOnce(page, printers);
  return (await heapSize(page)) - before;
}

async function floodOnce(page: Page, printers: Printers) {
  const expected = (await measure(page, 'statusCount')) + FLOOD.messagesPerBurst;
  for (let number = 0; number < FLOOD.messagesPerBurst; number += 1) {
    printers[number % printers.length]!.sayStatus(number);
  }
  while ((await measure(page, 'statusCount')) < expected) await delay(20);
}

/** A video in the printer's own store. */
async function addVideo({ connection }: Printers[number]): Promise<{ bucket: string; name: string }> {
  const bucket = 'media';
  const name = 'video';
  const media = await new Objm(jetstream(connection)).open(bucket);
  await media.putBlob({ name }, new Uint8Array(VIDEO_BYTES).fill(7));
  return { bucket, name };
}

export function measureBrokerLink(): Promise<Figure[]> {
  return withMeasuringPage(async (page) => {
    const { broker, printers, stop } = await startPrinters();
    try {
      await measure(page, 'connect', broker.url(), USER, await broker.credentials(USER));
      await measure(page, 'followPrinters', SERIALS);
      const busyShare = await steadyLoad(page, printers);
      const { bucket, name } = await addVideo(printers[0]!);
      const readRatio = await measure(page, 'objectRead', SERIALS[0]!, bucket, name);
      const growth = await memoryGrowth(page, printers);
      return [
        {
          what: `${MESSAGES_PER_SECOND} statuses a second from ${SERIALS.length} printers: script thread at work`,
          value: busyShare * 100,
          limit: 10,
          unit: '%',
        },
        {
          what: 'object of 5 MB, against the plain read of the broker client',
          value: readRatio,
          limit: 1.3,
          unit: '×',
        },
        {
          what: `${FLOOD.bursts * FLOOD.messagesPerBurst} statuses as fast as they go: growth of memory`,
          value: growth / MEGABYTE,
          limit: 1,
          unit: 'MB',
        },
      ];
    } finally {
      await stop();
    }
  });
}
