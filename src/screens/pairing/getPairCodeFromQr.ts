import { tryParseUrl } from '../../lib/tryParseUrl';

/** The code in the link that a printer shows as a QR code. */
export function getPairCodeFromQr(scanned: string): string | null {
  return tryParseUrl(scanned)?.searchParams.get('code') ?? null;
}
