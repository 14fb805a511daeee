import type { LinkQuery } from '../navigation/route';
import { isVelmarinWebUrl } from '../../lib/isVelmarinWebUrl';
import { tryParseUrl } from '../../lib/tryParseUrl';

/** For a screen that every link may open, and that takes nothing from it. */
export const noParams = () => undefined;

interface HomeParams {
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
  | {
      source: 'nats';
      serial: string;
      jobGuid: string;
      printRunGuid?: string;
      /** Which entry of the queue is meant: the same job may stand there more than once. */
      queueItemGuid?: string;
    }
  | { source: 'skyhub'; printRunGuid: string };

export function printDetailParams(query: LinkQuery): PrintDetailParams | null {
  const { source, jobGuid, serial, printRunGuid, queueItemGuid } = query;
  if (source === 'nats' && jobGuid && serial) {
    return { source, jobGuid, serial, ...(printRunGuid && { printRunGuid }), ...(queueItemGuid && { queueItemGuid }) };
  }
  if (source === 'skyhub' && printRunGuid) return { source, printRunGuid };
  return null;
}

/** Only for a page of the maker's may a link choose the title: all others are shown under their host. */
export function browserParams({ url, title }: LinkQuery): { url: string; title?: string } | null {
  if (!url || !/^https?:\/\//i.test(url) || !tryParseUrl(url)?.host) return null;
  return { url, ...(title !== undefined && isVelmarinWebUrl(url) && { title }) };
}

/** A code that cannot be one is left out: the user then types it. */
export function pairingCodeParams({ code = '' }: LinkQuery): { initialCode?: string } | undefined {
  const initialCode = code.toUpperCase();
  return /^[A-Z0-9]{4}$/.test(initialCode) ? { initialCode } : undefined;
}
