/*
 * Holds the rules of a game in which the defects of a layer are tapped away before its time is up.
 * A run opens with startRun; from then on gameTick moves the time and settles each layer at its
 * end, while tapDefect gives the points. Each takes a state and returns the next, and a tick or
 * tap that has no effect returns the very object it was given. Only the counter of ids lives
 * outside the state.
 */
import { CRT_PALETTE } from './crtPalette';

export const GRID_ROWS = 8;
export const GRID_COLS = 6;
export const START_LIVES = 3;
export const TICK_MS = 50;

const BASE_CURE_MS = 5000;
const CURE_STEP_MS = 180;
const MIN_CURE_MS = 2200;
const BASE_DEFECTS = 3;
const MAX_DEFECTS = 10;
const DEFECT_POINTS = 10;
const COMBO_BONUS = 0.5;
/** For one defect, before it is left out. */
const MAX_DRAWS = 50;

export const DEFECT_KINDS = ['island', 'void', 'wobble', 'peel'] as const;
type DefectKind = (typeof DEFECT_KINDS)[number];

export const DEFECT_LOOKS: Readonly<Record<DefectKind, { symbol: string; label: string; color: string }>> = {
  island: { symbol: '■', label: 'ISLAND', color: CRT_PALETTE.green },
  void: { symbol: '○', label: 'VOID', color: CRT_PALETTE.cyan },
  wobble: { symbol: '≈', label: 'WOBBLE', color: CRT_PALETTE.amber },
  peel: { symbol: '△', label: 'PEEL', color: CRT_PALETTE.red },
};

export interface Defect {
  /** Never used again, so that a late tap cannot meet a defect of the next layer. */
  id: number;
  row: number;
  col: number;
  kind: DefectKind;
  cleared: boolean;
}

export interface GameState {
  phase: 'title' | 'playing' | 'gameover';
  score: number;
  /** The best run since the game was opened. */
  highScore: number;
  layer: number;
  lives: number;
  /** Layers in a row that cured without a defect. */
  combo: number;
  maxCombo: number;
  defects: readonly Defect[];
  /** Game time on this layer, counted in ticks. */
  elapsed: number;
}

export const TITLE: GameState = {
  phase: 'title',
  score: 0,
  highScore: 0,
  layer: 1,
  lives: START_LIVES,
  combo: 0,
  maxCombo: 0,
  defects: [],
  elapsed: 0,
};

/**
 * Not set back by a new layer or a new run, which is what keeps the ids unique.
 */
let lastId = 0;
const below = (count: number) => Math.floor(Math.random() * count);

export function spawnDefects(layer: number): Defect[] {
  // One more on every second layer: 3 on layers 1 and 2, 4 on layer 3, and 10 from layer 15 on.
  const count = Math.min(MAX_DEFECTS, BASE_DEFECTS + Math.floor((layer - 1) / 2));
  const defects: Defect[] = [];
  for (let placed = 0; placed < count; placed++) {
    const cell = drawFreeCell(defects);
    if (cell) defects.push({ id: ++lastId, ...cell, kind: DEFECT_KINDS[below(DEFECT_KINDS.length)]!, cleared: false });
  }
  return defects;
}

/**
 * Draws at random until a cell is free. At most 9 of the 48 cells are taken by then, so a single
 * draw fails less than one time in five.
 */
function drawFreeCell(taken: readonly Defect[]): { row: number; col: number } | null {
  for (let draw = 0; draw < MAX_DRAWS; draw++) {
    const row = below(GRID_ROWS);
    const col = below(GRID_COLS);
    if (!taken.some((defect) => defect.row === row && defect.col === col)) return { row, col };
  }
  return null;
}

export function cureTimeMs(layer: number): number {
  // The lower limit holds from layer 17 on, where 5000 - 16 * 180 would be 2120.
  return Math.max(MIN_CURE_MS, BASE_CURE_MS - (layer - 1) * CURE_STEP_MS);
}

/**
 * Takes over nothing but the high score, so it can follow the title as well as a finished run.
 */
export function startRun({ highScore }: GameState): GameState {
  return { ...TITLE, phase: 'playing', highScore, defects: spawnDefects(1) };
}

/** The game one tick later. A layer always lasts its whole time; each defect that is left on it then costs a life. */
export function gameTick(game: GameState): GameState {
  if (game.phase !== 'playing') return game;
  const cureTime = cureTimeMs(game.layer);
  const elapsed = game.elapsed + TICK_MS;
  // A time that is no multiple of the tick runs over a little: layer 2, with 4820 ms, ends on tick
  // 97 at 4850.
  if (elapsed < cureTime) return { ...game, elapsed };

  const missed = game.defects.filter(({ cleared }) => !cleared).length;
  const lives = game.lives - missed;
  // More defects can be left than there are lives, hence the fixed 0 below. The high score changes
  // only here, at the end of a run.
  if (lives <= 0) {
    const highScore = Math.max(game.highScore, game.score);
    return { ...game, phase: 'gameover', lives: 0, elapsed: cureTime, highScore };
  }
  const combo = missed > 0 ? 0 : game.combo + 1;
  const layer = game.layer + 1;
  const maxCombo = Math.max(game.maxCombo, combo);
  return { ...game, layer, lives, combo, maxCombo, defects: spawnDefects(layer), elapsed: 0 };
}

/**
 * The combo counts the layers before this one, so all defects of a layer pay the same: with a
 * combo of 2, 10 * (1 + 2 * 0.5) = 20.
 */
export function tapDefect(game: GameState, id: number): GameState {
  const isThere = game.defects.some((defect) => defect.id === id && !defect.cleared);
  if (game.phase !== 'playing' || !isThere) return game;
  return {
    ...game,
    score: game.score + Math.round(DEFECT_POINTS * (1 + game.combo * COMBO_BONUS)),
    defects: game.defects.map((defect) => (defect.id === id ? { ...defect, cleared: true } : defect)),
  };
}
