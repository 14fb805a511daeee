import {
  either,
  flag,
  list,
  mainList,
  needed,
  number,
  record,
  type Shape,
  text,
  textId,
  type ValueOf,
} from '../lib/shapes';
import { readBody } from '../session/readRest';
import { sendRest } from '../session/restClient';
import { readPrintRun } from './prints';
import { clockLeadMs } from './serviceClock';

const cartridgeEntry = record({
  cartridge: record({
    initial_volume_ml: number,
    volume_dispensed_ml: number,
    material: text,
    is_empty: flag,
    consumable_type: text,
  }),
});

/** In a list each cartridge has its place, so a broken one leaves a gap. */
const cartridgeInPlace: Shape<SkyhubCartridgeEntry> = (value) => cartridgeEntry(value) ?? {};

const printer = record({
  serial: needed(text),
  alias: text,
  user_facing_name: text,
  machine_type_id: text,
  firmware_version: text,
  location: text,
  group: record({ id: textId, name: text }),
  printer_status: record({
    status: text,
    ready_to_print: text,
    last_pinged_at: text,
    build_platform_contents: text,
    tank_mixer_state: text,
    printer_capabilities: list(text),
    skyhub_capabilities: list(text),
    camera_status: text,
    current_print_run: readPrintRun,
  }),
  cartridge_status: either(list(cartridgeInPlace), cartridgeEntry),
  tank_status: record({
    tank: record({
      /** "NONE" stands for no material. */
      material: text,
      tank_type: text,
      display_name: text,
      layers_printed: number,
    }),
  }),
});

/** A printer as the detailed printers list gives it. */
export type SkyhubPrinter = ValueOf<typeof printer>;
export type SkyhubCartridgeEntry = ValueOf<typeof cartridgeEntry>;
export type SkyhubCartridge = NonNullable<SkyhubCartridgeEntry['cartridge']>;

export const PRINTERS_KEY = ['/skyhub/v1/my/printers/'] as const;
export const readPrinters = mainList(printer, 'serial');

/**
 * The user's printers, each last contact told by the phone's clock. Its age decides whether a printer counts as offline,
 * and many a phone is minutes early or late.
 */
export async function loadPrinters(signal?: AbortSignal): Promise<SkyhubPrinter[]> {
  const askedAt = Date.now();
  const reply = await sendRest({ url: `${PRINTERS_KEY[0]}?detailed=True`, signal });
  const leadMs = clockLeadMs(reply.headers.get('date'), askedAt, Date.now());
  const printers = readBody(reply, readPrinters);
  return leadMs === 0 ? printers : printers.map((known) => withLaterContact(known, leadMs));
}

function withLaterContact(known: SkyhubPrinter, laterMs: number): SkyhubPrinter {
  const contact = Date.parse(known.printer_status?.last_pinged_at ?? '');
  if (Number.isNaN(contact)) return known;
  const last_pinged_at = new Date(contact + laterMs).toISOString();
  return { ...known, printer_status: { ...known.printer_status, last_pinged_at } };
}
