import { createHash } from 'node:crypto';
import vm from 'node:vm';
import { WebSocket } from 'ws';
import { CLOUD_HOST } from '../e2e/addresses';

/** An address that refuses every connection. */
const NOBODY = '127.0.0.1:9';
/** The local cloud plays this one, too. */
const PUSH_SERVICE = 'https://exp.host';

export type StorageState = 'fine' | 'full' | 'unreadable';

/** What a phone keeps when the app is closed. */
export const newDevice = (stored: Record<string, string>) => ({
  plain: new Map(Object.entries(stored)),
  secure: new Map<string, string>(),
  isSecureBroken: false,
  /** Plain storage and files: full, they take nothing new; unreadable, they give nothing. */
  storage: 'fine' as StorageState,
  /** How far the clock of the day is ahead of the real one. */
  clockAheadMs: 0,
  files: new Map<string, Uint8Array | null>(),
  /** Those of its web views, by the sites that they are for. */
  cookies: new Map<string, string>(),
  opened: [] as string[],
  /** The one that was asked for last; null is the app's own. */
  launcherIcon: null as string | null,
  /** The push message that was tapped last, until the app has taken it. */
  tappedPush: null as string | null,
  /** As the system's settings say. */
  arePushesPermitted: true,
  /** Each token that ends makes room for another one. */
  pushTokenCount: 1,
});
export type Device = ReturnType<typeof newDevice>;

/** Tells of each change of what the app has stored. */
export function watchStores({ plain, secure, files, cookies }: Device, onChange: () => void) {
  for (const store of [plain, secure, files, cookies] as Map<unknown, unknown>[]) {
    for (const way of ['set', 'delete', 'clear'] as const) {
      const change = store[way].bind(store) as (...given: unknown[]) => unknown;
      const changeAndTell = (...given: unknown[]) => {
        const result = change(...given);
        onChange();
        return result;
      };
      Object.assign(store, { [way]: changeAndTell });
    }
  }
}

export interface OutsideOptions {
  /** Where the local cloud is. */
  cloudUrl: string;
  device: Device;
  isOnline: boolean;
  /** The link that opened the app. */
  firstLink: string | null;
  /** An error that the app reported. One that begins with "fatal" would have ended it. */
  report(problem: string): void;
  log(level: string, text: string): void;
  /** The app asked for a native module that the phone does not have. */
  reportUnknown(module: string): void;
}

/** The head comes first, then the body, or what has come of it when it breaks off. */
interface RequestListener {
  failed(error: string): void;
  answered(head: string): void;
  ended(body: Uint8Array, isWhole: boolean): void;
}

async function receive({ body }: Response) {
  const parts: Uint8Array[] = [];
  const reading = (async () => {
    for await (const part of body ?? []) parts.push(part);
  })();
  const isWhole = await reading.then(
    () => true,
    () => false,
  );
  return { bytes: Buffer.concat(parts), isWhole };
}

/** The world outside of the phone's engine. Only texts, numbers, functions and bytes go in and out. */
export function createOutside({ cloudUrl, isOnline, ...given }: OutsideOptions) {
  const timers = new Map<number, NodeJS.Timeout>();
  const sockets = new Set<WebSocket>();
  let lastTimer = 0;
  let isStopped = false;

  function toCloud(address: string): string {
    const url = new URL(address.replace(PUSH_SERVICE, `http://${CLOUD_HOST}`));
    if (url.hostname === CLOUD_HOST || url.hostname.endsWith(`.${CLOUD_HOST}`))
      url.host = isOnline ? new URL(cloudUrl).host : NOBODY;
    return url.href;
  }

  const node = {
    ...given,
    isOnline: () => isOnline,
    now: () => performance.now(),
    newThread: (): unknown => vm.runInContext('globalThis', vm.createContext({}, { name: 'animations' })),

    toBase64: (text: string) => btoa(text),
    fromBase64: (text: string) => atob(text),
    bytesOf: (text: string) => new TextEncoder().encode(text),
    textOf: (bytes: Uint8Array) => Buffer.from(bytes).toString(),
    digestOf: (algorithm: string, bytes: Uint8Array) => createHash(algorithm.replace('-', '')).update(bytes).digest(),
    fillRandomly: (bytes: Uint8Array<ArrayBuffer>) => void crypto.getRandomValues(bytes),

    setTimer(run: () => void, ms: number, repeats: boolean): number {
      lastTimer += 1;
      const id = lastTimer;
      if (isStopped) return id; // what still runs after the end must not keep the app alive
      const fire = () => {
        if (!repeats) timers.delete(id);
        run();
      };
      timers.set(id, repeats ? setInterval(fire, ms) : setTimeout(fire, ms));
      return id;
    },
    clearTimer(id: number) {
      clearTimeout(timers.get(id));
      timers.delete(id);
    },

    /** Gives the function that ends the request. */
    request(
      { url, method, headers, body }: { url: string; method: string; headers: string; body: Uint8Array | null },
      on: RequestListener,
    ) {
      if (isStopped) return () => {};
      const controller = new AbortController();
      fetch(toCloud(url), {
        method,
        headers: JSON.parse(headers) as [string, string][],
        body: body && Buffer.from(body),
        signal: controller.signal,
      })
        .then(async (reply) => {
          if (isStopped) return;
          on.answered(JSON.stringify({ status: reply.status, headers: [...reply.headers] }));
          const { bytes, isWhole } = await receive(reply);
          if (!isStopped) on.ended(bytes, isWhole);
        })
        .catch((error: unknown) => {
          if (!isStopped) on.failed(String(error));
        });
      return () => controller.abort();
    },

    openSocket(url: string, on: (event: string, data: string) => void) {
      const socket = new WebSocket(toCloud(url));
      sockets.add(socket);
      const tell = (event: string, data: object) => {
        if (!isStopped) on(event, JSON.stringify(data));
      };
      socket.on('open', () => tell('websocketOpen', { protocol: socket.protocol }));
      socket.on('message', (data: Buffer, isBinary) => {
        const message = isBinary
          ? { type: 'binary', data: data.toString('base64') }
          : { type: 'text', data: data.toString() };
        tell('websocketMessage', message);
      });
      let failure = 'Connection reset';
      socket.on('error', ({ message }) => {
        failure = message;
      });
      socket.on('close', (code, reason) => {
        sockets.delete(socket);
        // A phone calls it a failure when a connection ends without a word.
        if (code === 1006) tell('websocketFailed', { message: failure });
        else tell('websocketClosed', { code, reason: reason.toString() });
      });
      return {
        send: (data: string, isBinary: boolean) => socket.send(isBinary ? Buffer.from(data, 'base64') : data),
        close: (code: number, reason: string) => socket.close(code, reason),
      };
    },
  };

  const cutSockets = () => sockets.forEach((socket) => socket.terminate());
  return {
    node,
    openSockets: () => sockets.size,
    setOnline(next: boolean) {
      isOnline = next;
      if (!isOnline) cutSockets();
    },
    stop() {
      isStopped = true;
      for (const timer of timers.values()) clearTimeout(timer);
      cutSockets();
    },
  };
}
