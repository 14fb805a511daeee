/*
 * Keeps the game in React state and drives it with an interval. Ticks, taps and the start are all
 * passed as functions of the latest state, so none of them works on an outdated game. A small flag
 * beside it marks a layer that has just cured clean.
 */
import { useCallback, useEffect, useRef, useState } from 'react';
import { AppState } from 'react-native';

import { gameTick, startRun, tapDefect, TICK_MS, TITLE } from './gameRules';

/**
 * Shorter than the shortest layer of 2200 ms, so the moment is over before the combo can change
 * again.
 */
const PERFECT_MS = 800;

/** The game and its clock, which stands still while the app is in the background. */
export function useGame() {
  const [game, setGame] = useState(TITLE);
  const isPlaying = game.phase === 'playing';
  const isActive = useIsActive();
  // Depends on two flags and not on the game, or each tick would tear down the interval and set a
  // new one.
  useEffect(() => {
    if (!isPlaying || !isActive) return undefined;
    const clock = setInterval(() => setGame(gameTick), TICK_MS);
    return () => clearInterval(clock);
  }, [isActive, isPlaying]);

  const start = useCallback(() => setGame(startRun), []);
  const tap = useCallback((id: number) => setGame((state) => tapDefect(state, id)), []);
  return { game, start, tap, isPerfect: useIsPerfect(game.combo) };
}

function useIsActive(): boolean {
  const [isActive, setIsActive] = useState(true);
  useEffect(() => {
    const subscription = AppState.addEventListener('change', (state) => setIsActive(state === 'active'));
    return () => subscription.remove();
  }, []);
  return isActive;
}

/** True for a moment after each clean layer. */
function useIsPerfect(combo: number): boolean {
  const [isPerfect, setIsPerfect] = useState(false);
  const lastCombo = useRef(0);
  useEffect(() => {
    // A fall to 0 is remembered but shows nothing; the next clean layer then counts as a rise
    // again.
    const hasRisen = combo > lastCombo.current;
    lastCombo.current = combo;
    if (!hasRisen) return undefined;
    setIsPerfect(true);
    const end = setTimeout(() => setIsPerfect(false), PERFECT_MS);
    return () => clearTimeout(end);
  }, [combo]);
  return isPerfect;
}
