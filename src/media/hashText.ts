const START = 5381;

/** A short name for a text, in digits and small letters. Different texts can have the same. */
export function hashText(text: string): string {
  let hash = START;
  for (let index = 0; index < text.length; index += 1) {
    hash = (Math.imul(hash, 33) ^ text.charCodeAt(index)) >>> 0;
  }
  return hash.toString(36);
}
