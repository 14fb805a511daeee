/*
 * Runs a small HTTP server on the loopback address that plays the sign-in, refresh and user
 * endpoints for session tests. A request is recorded, then meets the next fault queued for its
 * path or gets a regular answer from the token maps. The returned helpers work on the same maps
 * and queues, so a test can invalidate tokens or hold an answer back between two calls of the
 * client. The mocked config points to this server once startTestService has resolved.
 */
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';

/**
 * `silence` keeps the request open and lets the client's time limit pass, `drop` closes the connection. A promise holds
 * the answer back until it ends, and can give another fault.
 */
type Fault = 'silence' | Promise<unknown> | LateFault;
type LateFault = 'drop' | { status: number; body?: unknown };

interface ReceivedRequest {
  method: string;
  path: string;
  authorization?: string;
  body: string;
}

export const TOKEN_PATH = '/authentication/api/token/';
export const REFRESH_PATH = '/authentication/api/token/refresh/';
export const USER_PATH = '/skyhub/v1/my/user/';

export const PASSWORD = 'correct horse';

/**
 * Shared by the mocked config and the 'silence' fault, which moves the fake clock by this amount;
 * with different values the client's limit might not pass.
 */
const TIMEOUT_MS = 20_000;

let origin = '';

/** Use as `jest.mock('../config', () => require('./testService').testConfig())`. */
export function testConfig(): object {
  // Getters, because the config is mocked before the server has its port; a plain value would stay
  // the empty string.
  return Object.defineProperties(
    { ...jest.requireActual<object>('../config') },
    {
      API_BASE: { get: () => origin },
      AUTH_BASE: { get: () => origin },
      CLIENT_ID: { value: 'client' },
      CLIENT_SECRET: { value: 'hidden' },
      API_REQUEST_TIMEOUT_MS: { value: TIMEOUT_MS },
    },
  );
}

export function makeJwt(claims: Record<string, unknown>): string {
  return `e30.${Buffer.from(JSON.stringify(claims)).toString('base64url')}.signature`;
}

/** The authentication and REST services in small: they remember who holds which token, and fail when told to. */
export async function startTestService() {
  const requests: ReceivedRequest[] = [];
  const faults = new Map<string, Fault[]>();
  const arrivals = new Map<string, () => void>();
  const users = new Map<string, string>();
  const refreshTokens = new Map<string, string>();
  let issued = 0;

  function issue(username: string) {
    // The counter goes into the claims, so that two tokens issued within the same second still
    // differ as map keys.
    issued += 1;
    const access = makeJwt({ exp: Math.floor(Date.now() / 1000) + 3600, n: issued });
    const refresh = makeJwt({ exp: Math.floor(Date.now() / 1000) + 86_400 * 90, n: issued });
    users.set(access, username);
    refreshTokens.set(refresh, username);
    return { access, refresh };
  }

  function answer({ path, authorization = '', body }: ReceivedRequest): { status: number; body?: unknown } {
    if (path === TOKEN_PATH) {
      const form = new URLSearchParams(body);
      const known = form.get('password') === PASSWORD && form.get('client_secret') === 'hidden';
      return known ? { status: 200, body: issue(form.get('username') ?? '') } : { status: 401 };
    }
    if (path === REFRESH_PATH) {
      const { refresh } = JSON.parse(body) as { refresh: string };
      const username = refreshTokens.get(refresh);
      // A refresh token is good for one use: a second refresh with the same one gets 401 and
      // token_not_valid.
      refreshTokens.delete(refresh);
      return username ? { status: 200, body: issue(username) } : { status: 401, body: { code: 'token_not_valid' } };
    }
    const username = users.get(authorization.replace('Bearer ', ''));
    return username ? { status: 200, body: { id: 7, username, path } } : { status: 401 };
  }

  async function handle(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const chunks: Buffer[] = [];
    for await (const chunk of request) {
      chunks.push(chunk as Buffer);
    }
    const { method = '', url: path = '', headers } = request;
    const received = { method, path, authorization: headers.authorization, body: Buffer.concat(chunks).toString() };
    requests.push(received);
    // Called after the request is recorded, so a test that waited for the arrival already finds it
    // in the list.
    arrivals.get(path)?.();

    const next = faults.get(path)?.shift();
    if (next === 'silence') {
      // The client's limit was set on the fake clock, so it passes at once. No answer is written,
      // and the connection stays open.
      jest.advanceTimersByTime(TIMEOUT_MS);
      jest.useRealTimers();
      return;
    }
    // What the service decides, it decides on arrival; held back is only the answer.
    const decided = next === undefined || next instanceof Promise ? answer(received) : null;
    // If a held promise ends with 'drop' on the refresh path, the old token is already used up and
    // a new pair issued, but the client never hears of it.
    const fault = (await next) as LateFault | undefined;
    if (fault === 'drop') {
      request.socket.destroy();
      return;
    }
    // The regular answer is null only for a fault that was queued directly, and then that fault is
    // the reply.
    const reply = fault ?? decided!;
    response.writeHead(reply.status, { 'Content-Type': 'application/json' });
    response.end(reply.body === undefined ? '' : JSON.stringify(reply.body));
  }

  const server = createServer((request, response) => void handle(request, response));
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;

  return {
    requests,
    count: (path: string) => requests.filter((request) => request.path === path).length,
    /** The next requests to the path meet these faults, in this order. */
    fail(path: string, ...next: Fault[]) {
      faults.set(path, [...(faults.get(path) ?? []), ...next]);
      if (next.includes('silence')) {
        // Has to happen before the client starts its request, or its timeout would run on the real
        // clock. What stays real keeps promises and the network going.
        jest.useFakeTimers({ doNotFake: ['Date', 'nextTick', 'queueMicrotask', 'setImmediate', 'setInterval'] });
      }
    },
    /** Resolves when the next request to the path has arrived. */
    arrival: (path: string) => new Promise<void>((resolve) => arrivals.set(path, resolve)),
    expireAccessTokens: () => users.clear(),
    revokeRefreshTokens: () => refreshTokens.clear(),
    forget() {
      requests.length = 0;
      faults.clear();
      arrivals.clear();
    },
    stop() {
      // A silenced request still holds its connection open, and close would wait for it.
      server.closeAllConnections();
      return new Promise((resolve) => server.close(resolve));
    },
  };
}

export type TestService = Awaited<ReturnType<typeof startTestService>>;
