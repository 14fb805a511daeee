import { createServer, type IncomingHttpHeaders, type IncomingMessage, type ServerResponse } from 'node:http';
import { setTimeout as delay } from 'node:timers/promises';

export type ApiRequest = {
  params: Record<string, string>;
  query: URLSearchParams;
  /** Parsed JSON or form fields, else the text as it came. */
  body: unknown;
  headers: IncomingHttpHeaders;
};

export type ApiReply = {
  status?: number;
  json?: unknown;
  text?: string;
  file?: { type: string; bytes: Uint8Array };
  /** Sends as long as the caller listens, then calls what this returns. */
  events?: (send: (data: unknown) => void) => () => void;
};

/** Method and path, such as "DELETE /groups/:id/", to what answers it. */
export type Routes = Record<string, (request: ApiRequest) => ApiReply | Promise<ApiReply>>;

/** What happens to the next calls instead of, or before, their answer. */
export type HttpFault = {
  /** How many calls it meets; once by default. */
  count?: number;
  /** Only calls whose "METHOD /path" contains this text. */
  match?: string;
  delayMs?: number;
  status?: number;
  json?: unknown;
  /** The connection ends without an answer. */
  drop?: boolean;
  /** The call is carried out, and the connection ends without an answer. */
  loseReply?: boolean;
  /** The connection ends after so many bytes of the body. */
  cutAfter?: number;
};

type SeenRequest = { method: string; path: string; status: number };

const MAX_SEEN = 2000;

class MalformedBody extends Error {}

async function readBody(request: IncomingMessage): Promise<unknown> {
  const chunks: Buffer[] = [];
  for await (const chunk of request) chunks.push(chunk as Buffer);
  const text = Buffer.concat(chunks).toString();
  const type = request.headers['content-type'] ?? '';
  if (type.includes('application/x-www-form-urlencoded')) return Object.fromEntries(new URLSearchParams(text));
  if (!type.includes('application/json') || text === '') return text;
  try {
    return JSON.parse(text);
  } catch (error) {
    throw new MalformedBody('Malformed JSON', { cause: error });
  }
}

function compile(routes: Routes) {
  return Object.entries(routes).map(([key, handle]) => {
    const [method, path = ''] = key.split(' ');
    return { method, pattern: new RegExp(`^${path.replace(/:(\w+)/g, '(?<$1>[^/]+)')}$`), handle };
  });
}

/** The whole file, or the bytes that the caller asked for: a player that seeks wants those from there on. */
function sendFile(response: ServerResponse, { type, bytes }: NonNullable<ApiReply['file']>, range = '') {
  const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(range) ?? [];
  const start = Number(from ?? 0);
  const end = Math.min(bytes.length, to ? Number(to) + 1 : bytes.length);
  const headers = { 'Content-Type': type, 'Accept-Ranges': 'bytes' };
  if (start >= end) {
    response.writeHead(416, { ...headers, 'Content-Range': `bytes */${bytes.length}` }).end();
    return;
  }
  response.writeHead(from === undefined ? 200 : 206, {
    ...headers,
    'Content-Length': end - start,
    ...(from !== undefined && { 'Content-Range': `bytes ${start}-${end - 1}/${bytes.length}` }),
  });
  response.end(bytes.subarray(start, end));
}

function cutBody(response: ServerResponse, length: number) {
  const end = (body: string | Uint8Array) =>
    response.write(Buffer.from(body as string).subarray(0, length), () => response.socket?.destroy());
  Object.assign(response, { end });
}

/** The cloud's HTTP side: routes, open to every page, with faults on request. Paths below /control/ never fail. */
export function createHttpServer(routes: Routes) {
  const compiled = compile(routes);
  const faults: (HttpFault & { count: number })[] = [];
  const seen: SeenRequest[] = [];

  async function answer(request: IncomingMessage, url: URL): Promise<ApiReply> {
    const matching = compiled.filter((route) => route.pattern.test(url.pathname));
    const route = matching.find(({ method }) => method === request.method);
    if (!route) return { status: matching.length > 0 ? 405 : 404, json: { detail: 'Not found.' } };
    const params = Object.entries(route.pattern.exec(url.pathname)?.groups ?? {});
    return route.handle({
      params: Object.fromEntries(params.map(([name, value]) => [name, decodeURIComponent(value)])),
      query: url.searchParams,
      body: await readBody(request),
      headers: request.headers,
    });
  }

  function takeFault(call: string): HttpFault | undefined {
    const fault = faults.find(({ match = '' }) => call.includes(match));
    if (!fault) return undefined;
    fault.count -= 1;
    if (fault.count <= 0) faults.splice(faults.indexOf(fault), 1);
    return fault;
  }

  function send(response: ServerResponse, { status = 200, json, text, file, events }: ApiReply, range?: string) {
    if (events) {
      response.writeHead(status, { 'Content-Type': 'text/event-stream' }).flushHeaders();
      response.on(
        'close',
        events((data) => response.write(`data: ${JSON.stringify(data)}\n\n`)),
      );
      return;
    }
    if (file) {
      sendFile(response, file, range);
      return;
    }
    const type = text === undefined ? 'application/json' : 'text/plain';
    const body = text ?? (json === undefined ? '' : JSON.stringify(json));
    response.writeHead(status, { 'Content-Type': type, 'Content-Length': Buffer.byteLength(body) });
    response.end(body);
  }

  async function handle(request: IncomingMessage, response: ServerResponse) {
    response.setHeader('Access-Control-Allow-Origin', '*');
    response.setHeader('Access-Control-Expose-Headers', 'Date');
    response.setHeader('Cache-Control', 'no-store');
    if (request.method === 'OPTIONS') {
      response.writeHead(204, {
        'Access-Control-Allow-Methods': 'GET, POST, PUT, PATCH, DELETE',
        'Access-Control-Allow-Headers': request.headers['access-control-request-headers'] ?? '*',
        'Access-Control-Max-Age': '600',
      });
      response.end();
      return;
    }
    const url = new URL(request.url ?? '/', 'http://localcloud');
    const call = `${request.method} ${url.pathname}`;
    const isControl = url.pathname.startsWith('/control/');
    const fault = isControl ? undefined : takeFault(call);
    // an answer that is held back must not hold the process of a cloud that has stopped
    if (fault?.delayMs) await delay(fault.delayMs, undefined, { ref: false });
    let reply: ApiReply;
    if (fault?.loseReply) await answer(request, url);
    if (fault?.drop || fault?.loseReply) reply = { status: 0 };
    else if (fault?.status) reply = { status: fault.status, json: fault.json ?? { detail: 'A fault on request.' } };
    else reply = await answer(request, url);
    if (!isControl) {
      seen.push({ method: request.method ?? '', path: `${url.pathname}${url.search}`, status: reply.status ?? 200 });
      if (seen.length > MAX_SEEN) seen.shift();
    }
    if (fault?.cutAfter !== undefined) cutBody(response, fault.cutAfter);
    if (reply.status === 0) request.socket.destroy();
    else send(response, reply, request.headers.range);
  }

  const server = createServer((request, response) => {
    handle(request, response).catch((error: unknown) => {
      if (request.socket.destroyed) return; // the caller gave up
      if (!(error instanceof MalformedBody)) console.error('[localcloud]', error);
      send(response, { status: error instanceof MalformedBody ? 400 : 500, json: { detail: String(error) } });
    });
  });

  // A caller may be using a connection again in the moment when it is closed for having been idle.
  server.keepAliveTimeout = 0;

  return {
    server,
    seen,
    failNext(fault: HttpFault) {
      faults.push({ ...fault, count: fault.count ?? 1 });
    },
    clearFaults() {
      faults.length = 0;
    },
    listen: (port: number) =>
      new Promise<number>((resolve, reject) => {
        server.once('error', reject);
        server.listen(port, '127.0.0.1', () => {
          const address = server.address();
          resolve(typeof address === 'object' && address ? address.port : port);
        });
      }),
    close: () =>
      new Promise<void>((resolve) => {
        server.close(() => resolve());
        server.closeAllConnections();
      }),
  };
}
