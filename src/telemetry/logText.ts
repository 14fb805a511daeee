import { isSecretKey } from './scrub';

const MESSAGE_LIMIT = 4000;

/**
 * One line of the log. Of an error it keeps name and message only: errors of the HTTP client carry the whole request,
 * with the access token in its headers.
 */
export function logText(message: unknown, values: readonly unknown[] = []): string {
  const text = values.length === 0 ? valueText(message) : [message, ...values].map(valueText).join(' ');
  return text.length > MESSAGE_LIMIT ? `${text.slice(0, MESSAGE_LIMIT)}…` : text;
}

function valueText(value: unknown): string {
  if (typeof value === 'string') {
    return value;
  }
  try {
    if (value instanceof Error) {
      return errorText(value);
    }
    if (typeof value === 'object' && value !== null) {
      return recordText(value);
    }
    return String(value);
  } catch {
    return '[unreadable value]';
  }
}

function errorText(error: Error): string {
  return error.message ? `${error.name}: ${error.message}` : error.name;
}

function recordText(record: object): string {
  const parents: unknown[] = [];
  return JSON.stringify(record, function (this: unknown, key: string, value: unknown) {
    // `this` holds the value, so everything deeper in the stack than it has been left again.
    parents.length = parents.lastIndexOf(this) + 1;
    if (value instanceof Error) {
      return errorText(value);
    }
    if (typeof value === 'bigint') {
      return value.toString();
    }
    if (ArrayBuffer.isView(value)) {
      return `[${value.byteLength} bytes]`;
    }
    if (typeof value === 'string' && isSecretKey(key)) {
      return '[redacted]';
    }
    if (typeof value === 'object' && value !== null) {
      if (parents.includes(value)) {
        return '[circular]';
      }
      parents.push(value);
    }
    return value;
  });
}
