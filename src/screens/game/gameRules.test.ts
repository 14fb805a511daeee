/*
 * Plays the rules of the game as plain functions, without clock or screen. One helper ticks a
 * layer to its end and another taps some of its defects; the tests chain the two and compare the
 * states that come out.
 */
import { cureTimeMs, gameTick, type GameState, spawnDefects, startRun, tapDefect, TICK_MS, TITLE } from './gameRules';

/**
 * The phase must be watched too: a game that is over comes back from gameTick unchanged, and the
 * loop would never end.
 */
function cure(game: GameState): GameState {
  const layer = game.layer;
  let next = game;
  while (next.phase === 'playing' && next.layer === layer) next = gameTick(next);
  return next;
}
const clear = (game: GameState, count = game.defects.length) =>
  game.defects.slice(0, count).reduce((state, { id }) => tapDefect(state, id), game);

it.each([
  [1, 3, 5000],
  [2, 3, 4820],
  [3, 4, 4640],
  [15, 10, 2480],
  [40, 10, 2200],
])('layer %d has %d defects, each on its own cell, and cures in %d ms', (layer, count, time) => {
  // Layer 3 has 3 + floor(2 / 2) = 4 defects and 5000 - 2 * 180 = 4640 ms. Layer 40 is past both
  // limits.
  const defects = spawnDefects(layer);
  expect(defects).toHaveLength(count);
  expect(new Set(defects.map(({ row, col }) => `${row}/${col}`)).size).toBe(count);
  expect(cureTimeMs(layer)).toBe(time);
});

it('pays more for each defect the longer the layers stay clean', () => {
  let game = startRun(TITLE);
  const gains: number[] = [];
  for (let layer = 1; layer <= 3; layer++) {
    const before = game.score;
    game = clear(game, 1);
    gains.push(game.score - before);
    expect(tapDefect(game, game.defects[0]!.id)).toBe(game);
    game = cure(clear(game));
  }
  expect(gains).toEqual([10, 15, 20]);
  expect(game).toMatchObject({ layer: 4, lives: 3, combo: 3, maxCombo: 3, elapsed: 0 });
});

it('takes a life for each defect left, and ends the run with the last one', () => {
  let game = cure(clear(startRun(TITLE)));
  game = cure(clear(game, game.defects.length - 1));
  expect(game).toMatchObject({ layer: 3, lives: 2, combo: 0, maxCombo: 1 });
  const late = game.defects[0]!;
  // Four defects less one tapped leave three, against two lives; the count stops at 0.
  game = cure(clear(game, 1));
  expect(game).toMatchObject({ phase: 'gameover', layer: 3, lives: 0, highScore: game.score });
  expect(tapDefect(game, late.id)).toBe(game);
  expect(startRun(game)).toMatchObject({ phase: 'playing', score: 0, layer: 1, lives: 3, highScore: game.score });
});

it('lasts its whole time also when the layer was cleared at once', () => {
  let game = clear(startRun(TITLE));
  // Stops after 99 ticks, at 4950 ms, one short of the end.
  for (let tick = 1; tick < 5000 / TICK_MS; tick++) game = gameTick(game);
  expect(game.layer).toBe(1);
  expect(gameTick(game).layer).toBe(2);
});
