import type { NormalizedActivePrint, PrinterState } from '../../../printer/model/normalizedStatus';
import type { AccentVariant, ThemeScheme } from '../../../ui/theme/colors';

export type EdgeLightLevel = 'idle' | 'full' | 'pulse';

/** Null while the light has the colour of the theme. */
export type EdgeLightTone = 'pause' | 'abort' | null;

/** How strong the one colour is in each part of the light. */
export interface EdgeLightAlphas {
  /** A hairline and a glow that are always there. */
  floorLine: number;
  floorGlow: number;
  /** A hairline, a narrow glow and a wide one that follow the level. */
  line: number;
  base: number;
  wide: number;
}

interface EdgeLightRecipe {
  /** #RRGGBB */
  color: string;
  alphas: EdgeLightAlphas;
  strength: number;
}

type LitPrint = Pick<NormalizedActivePrint, 'outcome' | 'currentLayer' | 'totalLayers'>;

/** Level of the idle light, and the lowest of the breathing one. */
export const EDGE_LIGHT_IDLE_LEVEL = 0.32;
export const EDGE_LIGHT_LEVEL_MS = 1600;
export const EDGE_LIGHT_TONE_LEVEL_MS = 700;

const DARK: EdgeLightAlphas = { floorLine: 0.209, floorGlow: 0.14, base: 0.22, wide: 0.24, line: 0.369 };
const LIGHT: EdgeLightAlphas = { floorLine: 0.231, floorGlow: 0.13, base: 0.22, wide: 0.21, line: 0.49425 };
const LIGHT_NEUTRAL: EdgeLightAlphas = { floorLine: 0.264, floorGlow: 0.15, base: 0.26, wide: 0.24, line: 0.56744 };
const TONES = { dark: { ...DARK, line: 0.3822 }, light: { ...LIGHT, line: 0.47775 } };

const NEUTRAL_COLORS = { dark: '#DCE6F2', light: '#1F2A36' };
const NEUTRAL_VARIANTS: readonly AccentVariant[] = ['velmarin', 'vanguard-graphite'];

/** 1 where nothing is said. */
const STRENGTHS: Record<ThemeScheme, Partial<Record<AccentVariant, number>>> = {
  dark: { velmarin: 0.8, 'vanguard-graphite': 0.8, 'vanguard-aqua': 0.94, 'vanguard-teal': 0.9 },
  light: { 'vanguard-teal': 0.8 },
};

function isLit(state: PrinterState, print: LitPrint | null): boolean {
  if (!print) return false;
  if (state === 'finished') return print.outcome === 'aborted';
  const isUnderWay = state === 'printing' || state === 'pausing' || state === 'paused' || state === 'aborting';
  return isUnderWay && print.currentLayer < print.totalLayers;
}

export function edgeLightLevelFor(state: PrinterState, print: LitPrint | null): EdgeLightLevel {
  if (!isLit(state, print)) return 'idle';
  return state === 'pausing' || state === 'aborting' ? 'pulse' : 'full';
}

export function edgeLightToneFor(state: PrinterState, print: LitPrint | null): EdgeLightTone {
  if (!isLit(state, print) || state === 'printing') return null;
  return state === 'pausing' || state === 'paused' ? 'pause' : 'abort';
}

/** Level of the breathing light, from one beat (0) to the half between two (1). */
export function edgeLightPulseLevel(t: number): number {
  'worklet';
  return EDGE_LIGHT_IDLE_LEVEL + (1 - EDGE_LIGHT_IDLE_LEVEL) * (1 - t);
}

export function edgeLightRecipe(scheme: ThemeScheme, accentVariant: AccentVariant, accent: string): EdgeLightRecipe {
  const isNeutral = NEUTRAL_VARIANTS.includes(accentVariant);
  const alphas = scheme === 'dark' ? DARK : isNeutral ? LIGHT_NEUTRAL : LIGHT;
  return {
    color: isNeutral ? NEUTRAL_COLORS[scheme] : accent,
    alphas,
    strength: STRENGTHS[scheme][accentVariant] ?? 1,
  };
}

export function edgeLightToneAlphas(scheme: ThemeScheme): EdgeLightAlphas {
  return TONES[scheme];
}
