const SHA_256_PREFIX = 'SHA-256=';

/** The digest is hexadecimal from some printers and URL-safe base64 from others. */
export function parseSha256Digest(text: string): Uint8Array | null {
  if (!text.startsWith(SHA_256_PREFIX)) return null;
  const digest = text.slice(SHA_256_PREFIX.length);
  if (digest.length % 2 === 0 && /^[0-9a-f]+$/i.test(digest)) {
    return Uint8Array.from(digest.match(/../g)!, (pair) => Number.parseInt(pair, 16));
  }
  const binary = atob(digest.replaceAll('-', '+').replaceAll('_', '/').replace(/=+$/, ''));
  return binary === '' ? null : Uint8Array.from(binary, (char) => char.charCodeAt(0));
}

export function sameBytes(a: Uint8Array, b: Uint8Array): boolean {
  return a.length === b.length && a.every((byte, index) => byte === b[index]);
}
