/** Null for a text that is no address. */
export function tryParseUrl(text: string): URL | null {
  try {
    return new URL(text);
  } catch {
    return null; // whatever it is, it leads nowhere
  }
}
