import { MAKER_WEB_DOMAIN } from '../../config';
import type { LinkQuery } from '../navigation/route';
import { tryParseUrl } from '../../lib/tryParseUrl';

/** For a screen that every link may open, and that takes nothing from it. */
export const noParams = () => undefined;

export interface HomeParams {
  /** the printer to show */
  serial?: string;
  /** a newly paired printer, which the screen reveals */
  pairPrinterSerial?: string;
}

export function homeParams({ serial, pairPrinterSerial }: LinkQuery): HomeParams | undefined {
  if (!serial && !pairPrinterSerial) return undefined;
  return { ...(serial && { serial }), ...(pairPrinterSerial && { pairPrinterSerial }) };
}

export type PrintDetailParams =
  | { source: 'nats'; serial: string; jobGuid: string; printRunGuid?: string }
  | { source: 'skyhub'; printRunGuid: string };

export function printDetailParams({ source, jobGuid, serial, printRunGuid }: LinkQuery): PrintDetailParams | null {
  if (source === 'nats' && jobGuid && serial) {
    return { source, jobGuid, serial, ...(printRunGuid && { printRunGuid }) };
  }
  if (source === 'skyhub' && printRunGuid) return { source, printRunGuid };
  return null;
}

/** A page off the maker's domain is shown under its host: whoever sent the link does not choose the title it bears. */
export function browserParams({ url, title }: LinkQuery): { url: string; title?: string } | null {
  const host = webHost(url);
  if (!url || !host) return null;
  if (!isMakerHost(host)) return { url, title: host };
  return { url, ...(title !== undefined && { title }) };
}

function webHost(url: string | undefined): string | null {
  return (url && /^https?:\/\//i.test(url) && tryParseUrl(url)?.host) || null;
}

function isMakerHost(host: string): boolean {
  return MAKER_WEB_DOMAIN !== '' && (host === MAKER_WEB_DOMAIN || host.endsWith(`.${MAKER_WEB_DOMAIN}`));
}

/** A code that cannot be one is left out: the user then types it. */
export function pairingCodeParams({ code = '' }: LinkQuery): { initialCode?: string } | undefined {
  const initialCode = code.toUpperCase();
  return /^[A-Z0-9]{4}$/.test(initialCode) ? { initialCode } : undefined;
}
