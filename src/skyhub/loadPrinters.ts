import { HTTP_CLIENT_INSTANCE } from '../session/restClient';
import { listOf } from './fetchList';
import type { SkyhubPrinter } from './skyhubPrinter';

/**
 * The user's printers, each last contact told by the phone's clock. Its age decides whether a printer counts as offline,
 * and many a phone is minutes early or late.
 */
export async function loadPrinters(url: string, signal?: AbortSignal): Promise<SkyhubPrinter[]> {
  const askedAt = Date.now();
  const { data, headers } = await HTTP_CLIENT_INSTANCE.get(url, { signal });
  const leadMs = clockLeadMs(headers.get('date'), askedAt, Date.now());
  const printers = listOf<SkyhubPrinter>(data);
  return leadMs === 0 ? printers : printers.map((printer) => withLaterContact(printer, leadMs));
}

/** How far the phone's clock is at least ahead of the service's, behind it below 0; 0 while the two may agree. */
export function clockLeadMs(serviceDate: string | null, askedAt: number, answeredAt: number): number {
  const servedAt = Date.parse(serviceDate ?? '');
  if (Number.isNaN(servedAt)) return 0;
  // The service tells whole seconds, cut off.
  return Math.max(askedAt - servedAt - 1000, Math.min(0, answeredAt - servedAt));
}

function withLaterContact(printer: SkyhubPrinter, laterMs: number): SkyhubPrinter {
  const contact = Date.parse(printer.printer_status?.last_pinged_at ?? '');
  if (Number.isNaN(contact)) return printer;
  const last_pinged_at = new Date(contact + laterMs).toISOString();
  return { ...printer, printer_status: { ...printer.printer_status, last_pinged_at } };
}
