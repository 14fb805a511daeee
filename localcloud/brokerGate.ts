import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import { setTimeout as delay } from 'node:timers/promises';
import WebSocket, { WebSocketServer } from 'ws';

type ConnectLine = { auth_token?: string; nkey?: string; jwt?: string; name?: string };

type GateState = 'open' | 'closed' | 'frozen';

type GateOptions = {
  target: () => string;
  /** Runs before a new connection reaches the broker: a change of rights in the middle of a greeting refuses it. */
  beforeOpen: () => Promise<void>;
  allows: (connect: ConnectLine) => boolean;
};

export type BrokerGate = ReturnType<typeof createBrokerGate>;

const FROZEN_POLL_MS = 20;

/** A client begins to listen to a printer's broadcasts, or ends a subscription. */
const SUBSCRIPTION = /^SUB velmarin\.devlane\.\w+\.(\w+)\.\S+\.broadcast\.\S+ (\d+)\r$|^UNSUB (\d+)/gm;

/** Stands before the broker's WebSocket port: checks who connects, and makes the faults of a bad link. */
export function createBrokerGate({ target, beforeOpen, allows }: GateOptions) {
  const sockets = new WebSocketServer({ noServer: true });
  const clients = new Set<WebSocket>();
  /** The printers to which each client listens, by the number that it has given the subscription. */
  const watched = new Map<WebSocket, Map<string, string>>();
  let state: GateState = 'open';
  let delayMs = 0;
  let bytesPerSecond = Infinity;

  const thawed = async () => {
    while (state === 'frozen') await delay(FROZEN_POLL_MS);
  };

  /** Hands the messages on one by one, in their order. */
  function inOrder(handle: (data: WebSocket.RawData) => void | Promise<void>, ready: Promise<unknown>) {
    let last = ready;
    return (data: WebSocket.RawData) => {
      const due = Date.now() + delayMs;
      last = last.then(async () => {
        if (due > Date.now()) await delay(due - Date.now());
        const transferMs = ((data as Buffer).length / bytesPerSecond) * 1000;
        if (transferMs > 0) await delay(transferMs);
        if (state === 'frozen') await thawed();
        await handle(data);
      });
    };
  }

  async function relay(client: WebSocket, userAgent = '') {
    clients.add(client);
    const subscriptions = new Map<string, string>();
    watched.set(client, subscriptions);
    let broker: WebSocket | null = null;
    const end = () => {
      clients.delete(client);
      watched.delete(client);
      client.terminate();
      broker?.terminate();
    };
    client.on('close', end);
    client.on('error', end);
    await thawed();
    await beforeOpen();
    if (client.readyState !== WebSocket.OPEN) return;

    // the broker sends browsers all that is large in small pieces
    const link = new WebSocket(target(), { headers: { 'User-Agent': userAgent } });
    broker = link;
    link.on('close', end);
    link.on('error', end);
    const send = (to: WebSocket) => (data: WebSocket.RawData) => {
      if (to.readyState === WebSocket.OPEN) to.send(data as Buffer);
    };
    let greeted = false;
    const toBroker = (data: WebSocket.RawData) => {
      const connect = greeted ? null : /^CONNECT (\{.*\})\r\n/.exec(String(data));
      if (connect) {
        greeted = true;
        if (!allows(JSON.parse(connect[1]!) as ConnectLine)) {
          client.send(Buffer.from("-ERR 'Authorization Violation'\r\n"));
          client.close();
          return;
        }
      }
      for (const [, serial, added, ended] of String(data).matchAll(SUBSCRIPTION)) {
        if (serial && added) subscriptions.set(added, serial);
        if (ended) subscriptions.delete(ended);
      }
      send(link)(data);
    };
    client.on('message', inOrder(toBroker, new Promise((resolve) => link.once('open', resolve))));
    link.on('message', inOrder(send(client), Promise.resolve()));
  }

  const cut = () => {
    for (const client of clients) client.terminate();
  };

  return {
    handleUpgrade(request: IncomingMessage, socket: Duplex, head: Buffer) {
      if (state === 'closed') {
        socket.on('error', () => {}); // the client may have gone already
        socket.end('HTTP/1.1 503 Service Unavailable\r\nConnection: close\r\n\r\n');
        return;
      }
      sockets.handleUpgrade(request, socket, head, (client) => {
        relay(client, request.headers['user-agent']).catch(() => client.terminate());
      });
    },
    setState(next: GateState) {
      state = next;
      if (next === 'closed') cut();
    },
    setDelay(milliseconds: number) {
      delayMs = milliseconds;
    },
    /** How much each link carries, in each direction. */
    setBandwidth(bytes: number) {
      bytesPerSecond = bytes;
    },
    /** Ends every open connection, as a lost network does. */
    cut,
    /** Says a line of the broker's protocol to every client. */
    say(line: string) {
      for (const client of clients) client.send(Buffer.from(`${line}\r\n`));
    },
    connections: () => clients.size,
    watchedPrinters: () => [...new Set([...watched.values()].flatMap((subscriptions) => [...subscriptions.values()]))],
    close() {
      state = 'closed';
      cut();
      sockets.close();
    },
  };
}
