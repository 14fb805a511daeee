import type { HttpReply } from '../lib/http';
import type { Shape } from '../lib/shapes';
import { type RestRequest, sendRest } from './restClient';

export class UnexpectedReplyError extends Error {
  override name = 'UnexpectedReplyError';

  constructor() {
    super('The reply holds nothing of what was asked for');
  }
}

/** Sends a request to the REST service and reads the body of its reply. */
export async function readRest<T>(request: RestRequest, shape: Shape<T>): Promise<T> {
  return readBody(await sendRest(request), shape);
}

/** Fails on a reply of another kind, such as a hotel network's sign-in page: it must not replace what is known. */
export function readBody<T>({ data }: HttpReply, shape: Shape<T>): T {
  const body = shape(data);
  if (body === undefined) throw new UnexpectedReplyError();
  return body;
}
