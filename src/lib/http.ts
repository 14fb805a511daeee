import { throwIfAborted } from './aborted';
import { isCutOff } from './isCutOff';

export interface HttpRequest {
  /** A whole address, or a path below `origin`. */
  url: string;
  origin?: string;
  method?: string;
  /** Query parameters; those without a value are left out, those with several are repeated. */
  params?: object;
  /** Sent as JSON, unless it is a text or form data. */
  data?: unknown;
  headers?: Record<string, string>;
  signal?: AbortSignal;
  timeoutMs?: number;
  /** The browser sends it although its page closes. */
  keepalive?: boolean;
}

export interface HttpReply<T = unknown> {
  status: number;
  headers: Headers;
  /** The decoded JSON, or the text when it is none. */
  data: T;
}

type HttpErrorCode = 'cancelled' | 'timeout' | 'network';

interface HttpErrorDetails {
  status?: number;
  data?: unknown;
  code?: HttpErrorCode;
  cause?: unknown;
}

/** A request that was attempted and brought no success. It holds nothing of the request's headers and body. */
export class HttpError extends Error {
  override name = 'HttpError';
  readonly method: string;
  readonly url: string;
  /** Absent when no reply came. */
  readonly status?: number;
  /** The reply's body. */
  readonly data?: unknown;
  /** Why no reply came. */
  readonly code?: HttpErrorCode;

  constructor(request: HttpRequest, { status, data, code, cause }: HttpErrorDetails) {
    super(status === undefined ? `No reply: ${code}` : `Status ${status}`, { cause });
    this.method = methodOf(request);
    this.url = request.url;
    this.status = status;
    this.data = data;
    this.code = code;
  }

  get cancelled(): boolean {
    return this.code === 'cancelled';
  }
}

/** The service was busy or failed; it has not judged the request. */
export function isServiceFault(error: unknown): boolean {
  return error instanceof HttpError && isFault(error.status ?? 0);
}

const isFault = (status: number) => status === 408 || status === 429 || status >= 500;

export function methodOf({ method = 'GET' }: HttpRequest): string {
  return method.toUpperCase();
}

/**
 * Fails with an HttpError for every status that is no success, and when no complete reply came. None of our services
 * answers with a page: that is a hotel's network or a proxy, whatever its status, and the request has not got through.
 */
export async function sendHttp<T = unknown>(request: HttpRequest): Promise<HttpReply<T>> {
  const { signal, timeoutMs } = request;
  const controller = new AbortController();
  let timedOut = false;

  const cancel = () => controller.abort();
  const giveUp = () => {
    timedOut = true;
    controller.abort();
  };
  const timer = timeoutMs === undefined ? undefined : setTimeout(giveUp, timeoutMs);
  signal?.addEventListener('abort', cancel);
  if (signal?.aborted) {
    cancel();
  }

  let reply: HttpReply;
  try {
    const response = await fetch(addressOf(request), {
      method: methodOf(request),
      signal: controller.signal,
      keepalive: request.keepalive,
      ...encodeBody(request),
    });
    const text = await response.text();
    throwIfAborted(controller.signal); // a phone gives what has come by then all the same
    const data = decodeBody(text);
    // Only a whole text can be read as an object or a list. The error must not quote half of one: it can hold a token.
    const isWhole = typeof data === 'object' || !isCutOff(text, response, methodOf(request));
    if (!isWhole) throw new Error('The reply was cut off');
    reply = { status: response.status, headers: response.headers, data };
  } catch (cause) {
    const code = signal?.aborted ? 'cancelled' : timedOut ? 'timeout' : 'network';
    throw new HttpError(request, { code, cause });
  } finally {
    clearTimeout(timer);
    signal?.removeEventListener('abort', cancel);
  }
  const { status, data } = reply;
  const isPage = typeof data === 'string' && /^\s*</.test(data);
  // These are pages of the service's own gateway: it is busy, has failed, or has no such address.
  const isOfService = isFault(status) || status === 404;
  if (isPage && !isOfService) throw new HttpError(request, { code: 'network' });
  if (status < 200 || status > 299) throw new HttpError(request, { status, data });
  return reply as HttpReply<T>;
}

function addressOf({ url, origin, params = {} }: HttpRequest): string {
  // Without the slash a path could become a part of the host's name.
  const address = origin === undefined ? url : `${origin}${url.startsWith('/') ? '' : '/'}${url}`;
  const query = new URLSearchParams();
  for (const [name, value] of Object.entries(params)) {
    for (const single of Array.isArray(value) ? value : [value]) {
      if (single !== undefined && single !== null) {
        query.append(name, String(single));
      }
    }
  }
  const text = query.toString();
  return text ? `${address}${address.includes('?') ? '&' : '?'}${text}` : address;
}

function encodeBody({ data, headers }: HttpRequest): Pick<RequestInit, 'body' | 'headers'> {
  if (data === undefined) {
    return { headers };
  }
  if (typeof data === 'string' || data instanceof FormData) {
    return { headers, body: data };
  }
  return { headers: { 'Content-Type': 'application/json', ...headers }, body: JSON.stringify(data) };
}

function decodeBody(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}
