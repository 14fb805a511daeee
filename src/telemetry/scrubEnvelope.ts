import { scrubSecrets, scrubValue } from './scrub';

/** What the crash reporter posts: its head, and items of a head and a payload each. */
type Envelope = readonly [object, readonly (readonly unknown[])[]];

/**
 * The last look at everything that leaves: errors, transactions with their spans, log lines and feedback alike.
 * The account itself is named on purpose, and what a user writes to us may hold his address.
 */
export function scrubEnvelope([head, items]: Envelope): void {
  // The head's `trace` names the transaction once more.
  if ('trace' in head) {
    head.trace = scrubValue(head.trace);
  }
  for (const item of items as unknown[][]) {
    item[1] = scrubPayload(item[1]);
  }
}

function scrubPayload(payload: unknown): unknown {
  if (!isRecord(payload)) {
    return payload;
  }
  const { user, contexts, ...rest } = payload;
  const scrubbed: Record<string, unknown> = scrubValue(rest);
  return {
    ...scrubbed,
    ...(user !== undefined && { user }),
    ...(isRecord(contexts) && { contexts: scrubContexts(contexts) }),
  };
}

function scrubContexts({ feedback, ...contexts }: Record<string, unknown>): Record<string, unknown> {
  return {
    ...scrubValue(contexts),
    ...(feedback !== undefined && { feedback: scrubValue(feedback, scrubSecrets) }),
  };
}

function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value) && !ArrayBuffer.isView(value);
}
