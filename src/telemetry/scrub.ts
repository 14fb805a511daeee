const REDACTED = '[redacted]';

/** The keys by which storage services and our own cloud sign an address. */
const SIGNED_QUERY = /[?&](signature|x-amz-[a-z-]+|awsaccesskeyid|key-pair-id|policy|token|access_token)=/i;
const QUERY_IN_TEXT = /\?[^\s"'<>]*/g;
const GIVEN_TOKEN = /\b(bearer\s+|token=)[\w.~+/=-]+/gi;
const JWT = /\beyJ[\w-]{8,}\.[\w-]+\.[\w-]*/g;
/** The private half of a broker key. */
const BROKER_SEED = /\bS[A-Z][A-Z2-7]{56}\b/g;
const NAMED_SECRET = new RegExp(
  [
    /(?<![\w-])((?:access|refresh|id|auth)_?token|client_?secret|password\d?)/,
    // the text may be JSON within JSON
    /(\\*["']?\s*[:=]\s*\\*)/,
    /("[^"]*"|'[^']*'|[^\s"',;&}]+)/,
  ]
    .map(({ source }) => source)
    .join(''),
  'gi',
);
/** Tried only where a word begins, so that a long word without an @ is read once. */
const MAIL_ADDRESS = /(?<![\w.+-])[\w.+-]{1,64}(?:@|%40)[\w-]{1,63}(?:\.[\w-]{1,63})*\.[a-z]{2,24}\b/gi;

const SECRET_KEY = /^(authorization|(set-)?cookie|password\d*|.*(secret|token|jwt|seed|credential|signature))$/i;
/** Fields that hold a query without its question mark. */
const QUERY_KEY = /^(http\.query|url\.query|query_string)$/;

export function isSecretKey(key: string): boolean {
  return SECRET_KEY.test(key);
}

/** Cuts the query off an address that is signed by it. */
export function redactSignedUrl(url: string): string {
  const query = url.indexOf('?');
  return query >= 0 && SIGNED_QUERY.test(url.slice(query)) ? `${url.slice(0, query)}?${REDACTED}` : url;
}

/** Takes signed queries, tokens and passwords out of a text. */
export function scrubSecrets(text: string): string {
  return text
    .replace(QUERY_IN_TEXT, redactSignedUrl)
    .replace(GIVEN_TOKEN, `$1${REDACTED}`)
    .replace(JWT, REDACTED)
    .replace(BROKER_SEED, REDACTED)
    .replace(NAMED_SECRET, `$1$2${REDACTED}`);
}

/** As `scrubSecrets`, and without mail addresses. */
export function scrubText(text: string): string {
  return scrubSecrets(text).replace(MAIL_ADDRESS, '[mail address]');
}

const MAX_DEPTH = 20;

/**
 * Cleans every text of a record, however deep. What needs no cleaning comes back as the same object.
 */
export function scrubValue<T>(value: T, scrubString: (text: string) => string = scrubText): T {
  return scrubNode(value, '', scrubString, 0) as T;
}

function scrubNode(value: unknown, key: string, scrubString: (text: string) => string, depth: number): unknown {
  if (typeof value === 'string') {
    if (SECRET_KEY.test(key) || (QUERY_KEY.test(key) && SIGNED_QUERY.test(`?${value}`))) {
      return REDACTED;
    }
    return scrubString(value);
  }
  if (Array.isArray(value)) {
    if (depth === MAX_DEPTH) {
      return [];
    }
    const items = value.map((item) => scrubNode(item, key, scrubString, depth + 1));
    return items.some((item, index) => item !== value[index]) ? items : value;
  }
  if (isPlainRecord(value)) {
    if (depth === MAX_DEPTH) {
      return {};
    }
    let copy: Record<string, unknown> | null = null;
    for (const [field, before] of Object.entries(value)) {
      const after = scrubNode(before, field, scrubString, depth + 1);
      if (after !== before) {
        copy ??= { ...value };
        copy[field] = after;
      }
    }
    return copy ?? value;
  }
  return value;
}

function isPlainRecord(value: unknown): value is Record<string, unknown> {
  if (typeof value !== 'object' || value === null) {
    return false;
  }
  const prototype: unknown = Object.getPrototypeOf(value);
  return prototype === null || prototype === Object.prototype;
}
