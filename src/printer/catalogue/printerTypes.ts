import type { ImageSourcePropType } from 'react-native';

import { NATS_BROKER_URL } from '../../config';
import type { DevlaneModelId } from '../../realtime/services/modelServices';
import { isSubjectSafe } from '../../realtime/services/subjects';
import { getRequiredFirmwareUpdate } from './firmwareVersion';
import { PRINTER_PICTURES } from './printerPictures';
import type { SkyhubPrinter } from '../../skyhub/printers';

export interface PrinterTypeInfo {
  displayName: string;
  /** The model's family: key of the realtime models, of the firmware floors and of the printer illustration. */
  canonicalId: string;
  technology: 'sla' | 'sls';
  /** Slots to assume while the printer has not reported its own. */
  cartridgeSlotCount: number;
  hasTankMixer?: boolean;
  /** Absent means true. */
  reportsCartridgeVolume?: boolean;
  hasCoarseRemainingTime?: boolean;
  /** The REST record of this model does not follow its camera status and live view capability. */
  staleRestSnapshot?: boolean;
  heroImage: ImageSourcePropType;
}

export type RealtimeCapabilityStatus = 'capable' | 'needs_update' | 'unsupported';

const BIOCOMPATIBLE_CAPABILITY = 'BiocompatibleMaterials';

const CIELO: PrinterTypeInfo = {
  displayName: 'Tavo Cielo',
  canonicalId: 'CIEL-1',
  technology: 'sla',
  cartridgeSlotCount: 1,
  hasTankMixer: true,
  reportsCartridgeVolume: true,
  heroImage: PRINTER_PICTURES.TavoCielo,
};

const NOOK: PrinterTypeInfo = {
  ...CIELO,
  displayName: 'Tavo Nook',
  canonicalId: 'WREN',
  hasTankMixer: false,
  reportsCartridgeVolume: false,
  hasCoarseRemainingTime: true,
  staleRestSnapshot: true,
};

const CIELO_MAX: PrinterTypeInfo = {
  ...CIELO,
  displayName: 'Tavo Cielo Max',
  canonicalId: 'CIMX-1',
  cartridgeSlotCount: 2,
  heroImage: PRINTER_PICTURES.TavoCieloMax,
};

const BRIO: PrinterTypeInfo = {
  displayName: 'Tavo Brio',
  canonicalId: 'BRIO-1',
  technology: 'sla',
  cartridgeSlotCount: 1,
  hasTankMixer: true,
  heroImage: PRINTER_PICTURES.TavoBrio,
};

const BRIO_PLUS: PrinterTypeInfo = { ...BRIO, displayName: 'Tavo Brio Plus' };

const BRIO_MED: PrinterTypeInfo = {
  ...BRIO,
  displayName: 'Tavo Brio Med',
  canonicalId: 'BRMD-1',
  heroImage: PRINTER_PICTURES.TavoBrioMed,
};

const BRIO_MED_PLUS: PrinterTypeInfo = { ...BRIO_MED, displayName: 'Tavo Brio Med Plus' };

const BRIO_MAX: PrinterTypeInfo = {
  ...BRIO,
  displayName: 'Tavo Brio Max',
  canonicalId: 'BRMX-1',
  cartridgeSlotCount: 2,
  heroImage: PRINTER_PICTURES.TavoBrioMax,
};

const BRIO_MED_MAX: PrinterTypeInfo = {
  ...BRIO_MAX,
  displayName: 'Tavo Brio Med Max',
  canonicalId: 'BRMM-1',
  heroImage: PRINTER_PICTURES.TavoBrioMedMax,
};

const ALTO: PrinterTypeInfo = {
  ...BRIO,
  displayName: 'Tavo Alto',
  canonicalId: 'ALTO-1',
  heroImage: PRINTER_PICTURES.TavoAlto,
};

const PYXA: PrinterTypeInfo = {
  displayName: 'Pyxa One',
  canonicalId: 'PYXA-1',
  technology: 'sls',
  cartridgeSlotCount: 0,
  heroImage: PRINTER_PICTURES.PyxaOne,
};

const PYXA_10W: PrinterTypeInfo = { ...PYXA, displayName: 'Pyxa One Plus (10W)' };
const PYXA_30W: PrinterTypeInfo = { ...PYXA, displayName: 'Pyxa One Plus (30W)' };

/** The order decides which model an id with only a matching beginning belongs to. */
const PRINTER_TYPES: ReadonlyMap<string, PrinterTypeInfo> = new Map([
  ['CIEL-1-0', CIELO],
  ['CIMX-1-0', CIELO_MAX],
  ['WREN-1-0', NOOK],
  ['WREN-1-1', NOOK],
  ['WREN-1-2', NOOK],
  ['BRIO-1-0', BRIO],
  ['BRIO-1-1', BRIO],
  ['BRIO-1-2', BRIO_PLUS],
  ['BRDA-1-0', BRIO],
  ['BRMD-1-0', BRIO_MED],
  ['BRMD-1-1', BRIO_MED_PLUS],
  ['BRMX-1-0', BRIO_MAX],
  ['BRDB-1-0', BRIO_MAX],
  ['BRMM-1-0', BRIO_MED_MAX],
  ['ALTO-1-0', ALTO],
  ['ALTO-1-1', ALTO],
  ['PYXK-1-0', PYXA],
  ['PYXK-1-1', PYXA],
  ['PX10-1-0', PYXA_10W],
  ['PX10-1-1', PYXA_10W],
  ['PX30-1-0', PYXA_30W],
  ['PX30-1-1', PYXA_30W],
  ['Tavo Cielo', CIELO],
  ['Tavo Cielo Max', CIELO_MAX],
  ['Tavo Brio', BRIO],
  ['Tavo Brio Plus', BRIO_PLUS],
  ['Tavo Brio Med', BRIO_MED],
  ['Tavo Brio Med Plus', BRIO_MED_PLUS],
  ['Tavo Brio Max', BRIO_MAX],
  ['Tavo Brio Med Max', BRIO_MED_MAX],
  ['Tavo Alto', ALTO],
  ['Pyxa One', PYXA],
  ['Pyxa One Plus (10W)', PYXA_10W],
  ['Pyxa One Plus (30W)', PYXA_30W],
]);

const MEDICAL_DISPLAY_NAMES: ReadonlyMap<string, string> = new Map([
  ['CIEL-1-0', 'Tavo Cielo Med'],
  ['CIMX-1-0', 'Tavo Cielo Med Max'],
]);

const DEVLANE_MODELS: ReadonlyMap<string, DevlaneModelId> = new Map([
  ['CIEL-1', 'tavocielo'],
  ['CIMX-1', 'tavocielo'],
  ['WREN', 'tavonook'],
]);

const REST_STATUS_FAMILIES: ReadonlySet<string> = new Set(['BRIO-1', 'BRMD-1', 'BRMX-1', 'BRMM-1']);

/** Takes a machine type id or a model's display name. */
export function getPrinterTypeInfo(id: string | null | undefined): PrinterTypeInfo | null {
  if (!id) return null;
  const exact = PRINTER_TYPES.get(id);
  if (exact) return exact;
  const upperCaseId = id.toUpperCase();
  for (const [key, info] of PRINTER_TYPES) {
    if (upperCaseId.startsWith(key.toUpperCase())) return info;
  }
  return null;
}

export function getPrinterCanonicalId(id: string | null | undefined): string | null {
  return getPrinterTypeInfo(id)?.canonicalId ?? null;
}

export function getPrinterDisplayName(
  id: string | null | undefined,
  capabilities?: readonly string[] | null,
): string | null {
  return getBiocompatibleDisplayName(id, capabilities) ?? getPrinterTypeInfo(id)?.displayName ?? id ?? null;
}

/** The name of the medical edition, which only the printer's capabilities tell from the ordinary one. */
export function getBiocompatibleDisplayName(
  id: string | null | undefined,
  capabilities: readonly string[] | null | undefined,
): string | null {
  if (!id || !hasBiocompatibleCapability(capabilities)) return null;
  return MEDICAL_DISPLAY_NAMES.get(id) ?? null;
}

function hasBiocompatibleCapability(capabilities: readonly string[] | null | undefined): boolean {
  return capabilities?.includes(BIOCOMPATIBLE_CAPABILITY) ?? false;
}

export function getDevlaneModel(id: string | null | undefined): DevlaneModelId | null {
  return DEVLANE_MODELS.get(getPrinterCanonicalId(id) ?? '') ?? null;
}

type MaybePrinter = SkyhubPrinter | null | undefined;

export function printerSupportsRealtime(printer: MaybePrinter): boolean {
  return getDevlaneModel(printer?.machine_type_id) !== null;
}

/** Its REST record is all that can be known of the printer. */
export function printerUsesRestStatus(printer: MaybePrinter): boolean {
  if (REST_STATUS_FAMILIES.has(getPrinterCanonicalId(printer?.machine_type_id) ?? '')) return true;
  return printerSupportsRealtime(printer) && !isSubjectSafe(printer?.serial ?? '');
}

export function printerIsSupported(printer: MaybePrinter): boolean {
  return printerSupportsRealtime(printer) || printerUsesRestStatus(printer);
}

export function printerSupportsTankMixer(printer: MaybePrinter): boolean {
  return getPrinterTypeInfo(printer?.machine_type_id)?.hasTankMixer ?? false;
}

export function printerHasStaleRestSnapshot(printer: MaybePrinter): boolean {
  return getPrinterTypeInfo(printer?.machine_type_id)?.staleRestSnapshot ?? false;
}

/** The model to open a realtime connection with; null in a build without a broker, and for a serial that names no subject. */
export function connectableModel(printer: MaybePrinter, brokerUrl: string = NATS_BROKER_URL): DevlaneModelId | null {
  if (brokerUrl === '' || !isSubjectSafe(printer?.serial ?? '')) return null;
  return getDevlaneModel(printer?.machine_type_id);
}

export function canConnectRealtime(printer: MaybePrinter, brokerUrl: string = NATS_BROKER_URL): boolean {
  return connectableModel(printer, brokerUrl) !== null;
}

export function getRealtimeCapabilityStatus(printer: MaybePrinter): RealtimeCapabilityStatus {
  if (!printerSupportsRealtime(printer)) return 'unsupported';
  const canonicalId = getPrinterCanonicalId(printer?.machine_type_id);
  return getRequiredFirmwareUpdate(canonicalId, printer?.firmware_version) ? 'needs_update' : 'capable';
}

/** Its record tells what it does: it has no live link, or firmware that may be too old for one. */
export function printerIsToldByRecord(printer: MaybePrinter): boolean {
  return printerUsesRestStatus(printer) || getRealtimeCapabilityStatus(printer) === 'needs_update';
}

const MINUTE_MS = 60_000;
const HOUR_MS = 60 * MINUTE_MS;

function coarseRemainingStepMs(ms: number): number {
  if (ms < 15 * MINUTE_MS) return MINUTE_MS;
  if (ms < HOUR_MS) return 5 * MINUTE_MS;
  if (ms < 6 * HOUR_MS) return 30 * MINUTE_MS;
  return HOUR_MS;
}

export function coarseRemainingMs(ms: number | null | undefined): number | null {
  if (ms == null || !Number.isFinite(ms)) return null;
  if (ms <= 0) return 0;
  const step = coarseRemainingStepMs(ms);
  return Math.max(step, Math.round(ms / step) * step);
}

/** `isCoarse` is the model's `hasCoarseRemainingTime`. */
export function displayRemainingMs(ms: number | null | undefined, isCoarse: boolean | undefined): number | null {
  return isCoarse ? coarseRemainingMs(ms) : (ms ?? null);
}
