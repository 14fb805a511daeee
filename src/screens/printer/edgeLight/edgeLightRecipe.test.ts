/*
 * Checks which level and tone follow from a printer state and a print, and which colour, strength
 * and line alpha follow from a theme.
 */
import type { PrinterState, PrintOutcome } from '../../../printer/model/normalizedStatus';
import { edgeLightLevelFor, edgeLightRecipe, edgeLightToneFor } from './edgeLightRecipe';

/**
 * The outcome only decides in the state 'finished', so the other rows leave it at its default.
 */
const print = (currentLayer: number, totalLayers: number, outcome: PrintOutcome = 'printing') => ({
  currentLayer,
  totalLayers,
  outcome,
});

// A print under way is lit only while its current layer is below the total, so 10 of 10 and 0 of 0
// are both idle.
it.each<[PrinterState, ReturnType<typeof print> | null, string, string | null]>([
  ['printing', print(5, 10), 'full', null],
  ['pausing', print(5, 10), 'pulse', 'pause'],
  ['paused', print(5, 10), 'full', 'pause'],
  ['aborting', print(5, 10), 'pulse', 'abort'],
  ['finished', print(5, 10, 'aborted'), 'full', 'abort'],
  ['finished', print(10, 10, 'finished'), 'idle', null],
  ['printing', print(10, 10), 'idle', null],
  ['printing', print(0, 0), 'idle', null],
  ['error', print(5, 10), 'idle', null],
  ['aborting', null, 'idle', null],
])('%s with %j is %s with the tone %s', (state, activePrint, level, tone) => {
  expect(edgeLightLevelFor(state, activePrint)).toBe(level);
  expect(edgeLightToneFor(state, activePrint)).toBe(tone);
});

// '#123456' goes in as the accent each time: the violet and teal variants hand it back, while the
// neutral ones replace it with a colour of their own. toMatchObject leaves the other alphas
// unchecked.
it.each([
  ['dark', 'velmarin', '#DCE6F2', 0.8, 0.369],
  ['dark', 'vanguard-violet', '#123456', 1, 0.369],
  ['dark', 'vanguard-teal', '#123456', 0.9, 0.369],
  ['light', 'vanguard-graphite', '#1F2A36', 1, 0.56744],
  ['light', 'vanguard-teal', '#123456', 0.8, 0.49425],
] as const)('glows in %s %s as %s', (scheme, variant, color, strength, line) => {
  expect(edgeLightRecipe(scheme, variant, '#123456')).toMatchObject({ color, strength, alphas: { line } });
});
