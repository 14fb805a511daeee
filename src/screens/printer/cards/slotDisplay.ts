/*
 * Translates the variant of a slot into everything its card shows, so that the components need no
 * rules of their own. Present and mismatched slots get a volume and a fill; the other variants get
 * a status text instead and no fill. A slot still loading has its own builder with the same result
 * type. Colours stay roles here, and the components look them up in the theme.
 */
import type { TFunction } from 'i18next';

import { formatInt } from '../../../i18n/format';
import type { CardColorRole, Demand } from './demandColors';
import type { SlotVariant, SlotWithVariant } from '../../../printer/parts/slotVariant';

/** What the card of one slot shows, with colours as roles of the theme. */
export interface SlotDisplay {
  title: string;
  /** The badge that tells two slots apart. */
  side: string | null;
  titleColor: CardColorRole;
  demand: Demand;
  ledColor: CardColorRole;
  material: string | null;
  materialColor: CardColorRole;
  volume: string | null;
  volumeColor: CardColorRole;
  status: string | null;
  statusColor: CardColorRole;
  /** From 0 to 1. */
  fillFraction: number | null;
}

/**
 * `present` and `mismatch` have no entry, because they return before the lookup. A new variant
 * without a text fails to compile at that lookup.
 */
const STATUS_KEYS = {
  unknown: 'printerView.sensorValueUnknown',
  missing: 'printerView.cartridgeMissing',
  locked: 'printerView.cartridgeLocked',
  incompatible: 'printerView.cartridgeIncompatible',
  mixed_resin: 'printerView.cartridgeMixedResin',
  open_material: 'printerView.cartridgeOpenMaterial',
  pump_error: 'printerView.pumpError',
  pump_disconnected: 'printerView.pumpDisconnected',
  error: 'printerView.cartridgeError',
} as const satisfies Partial<Record<SlotVariant, string>>;

/**
 * Lists the harmless variants rather than the harmful ones, so a variant that is missing here
 * shows as danger.
 */
const HARMLESS_VARIANTS: ReadonlySet<SlotVariant> = new Set(['present', 'unknown', 'missing', 'open_material']);

interface DisplayOptions {
  slotCount: number;
  showVolume: boolean;
  t: TFunction;
}

export function slotDisplay({ slot, index, variant }: SlotWithVariant, options: DisplayOptions): SlotDisplay {
  const { showVolume, t } = options;
  const isDanger = !HARMLESS_VARIANTS.has(variant);
  const name = slotName(slot?.isPump ?? false, index, options);
  const titleColor = isDanger ? 'danger' : 'textMuted';
  const demand = isDanger ? 'danger' : null;

  // In both cases there is a cartridge or pump to read, so the volume is shown even when the
  // material is wrong.
  if (variant === 'present' || variant === 'mismatch') {
    const color = isDanger ? 'danger' : 'text';
    const mismatch = slot?.isPump ? t('printerView.pumpMismatch') : t('printerView.cartridgeMismatch');
    // Null and undefined give the placeholder, while 0 is formatted as a number. An empty
    // cartridge thus looks different from one of unknown volume.
    const remaining = slot?.remainingMl == null ? '--' : formatInt(slot.remainingMl);
    return {
      ...name,
      titleColor,
      demand,
      ledColor: isDanger ? 'danger' : 'positive',
      material: isDanger ? mismatch : (slot?.materialName ?? null),
      materialColor: color,
      volume: showVolume ? remaining : null,
      volumeColor: color,
      status: null,
      statusColor: 'textMuted',
      fillFraction: slot?.fillFraction ?? 0,
    };
  }
  // The material keeps its plain colour even in danger; title, light and status carry the warning.
  // An `unknown` slot gets the grey light and a muted status.
  return {
    ...name,
    titleColor,
    demand,
    ledColor: isDanger ? 'danger' : 'textSecondary',
    material: slot?.materialName ?? null,
    materialColor: 'text',
    volume: null,
    volumeColor: 'text',
    status: t(STATUS_KEYS[variant]),
    statusColor: titleColor,
    fillFraction: null,
  };
}

/** For a slot that the printer is about to tell of. */
export function loadingSlotDisplay(index: number, options: DisplayOptions): SlotDisplay {
  // Whether a pump sits in the slot is not known yet, so it is named as a cartridge.
  return {
    ...slotName(false, index, options),
    titleColor: 'textMuted',
    demand: null,
    ledColor: 's8',
    material: null,
    materialColor: 'text',
    volume: null,
    volumeColor: 'text',
    status: options.t('printerView.loading'),
    statusColor: 'text',
    fillFraction: null,
  };
}

function slotName(isPump: boolean, index: number, { slotCount, t }: DisplayOptions) {
  // With three or more slots left and right no longer suffice, so the title carries a number
  // counted from 1: index 0 of 4 slots becomes number 1.
  if (slotCount > 2) {
    const titleKey = isPump ? 'printerView.resinPumpNumbered' : 'printerView.cartridgeNumbered';
    return { title: t(titleKey, { number: index + 1 }), side: null };
  }
  // Two slots share one title and differ by the badge: index 0 is left, index 1 is right. A single
  // slot gets no badge.
  const side = index === 0 ? t('printerView.cartridgeSideL') : t('printerView.cartridgeSideR');
  return {
    title: isPump ? t('printerView.resinPump') : t('printerView.cartridge'),
    side: slotCount === 2 ? side : null,
  };
}
