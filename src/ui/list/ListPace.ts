import { createContext, use, useEffect, useState } from 'react';

/** Pixels in a millisecond: rows that pass faster are not looked at. */
const FLYING = 1.5;
const CALM_AFTER_MS = 100;

/** Lets rows wait with what is costly until the list is slow enough to look at. Then one of them comes in a frame. */
export class ListPace {
  private readonly waiting = new Set<() => void>();
  private last = { offset: 0, at: 0 };
  private flewAt = -Infinity;
  private isWatching = false;

  scroll(offset: number, at: number) {
    if (Math.abs(offset - this.last.offset) > FLYING * (at - this.last.at)) this.flewAt = at;
    this.last = { offset, at };
  }

  private isCalm = () => performance.now() - this.flewAt > CALM_AFTER_MS;

  /** The returned function ends the wait. */
  wait(begin: () => void): () => void {
    this.waiting.add(begin);
    if (!this.isWatching) requestAnimationFrame(this.letOneBegin);
    this.isWatching = true;
    return () => this.waiting.delete(begin);
  }

  private letOneBegin = () => {
    const [next] = this.waiting;
    this.isWatching = next !== undefined;
    if (next) requestAnimationFrame(this.letOneBegin);
    if (!next || !this.isCalm()) return;
    this.waiting.delete(next);
    next();
  };
}

export const ListPaceContext = createContext<ListPace | null>(null);

/** Turns true as soon as somebody can look at the row, after the row itself; at once outside of a list. */
export function useIsLookedAt(): boolean {
  const pace = use(ListPaceContext);
  const [isLookedAt, setLookedAt] = useState(!pace);
  useEffect(() => (isLookedAt || !pace ? undefined : pace.wait(() => setLookedAt(true))), [isLookedAt, pace]);
  return isLookedAt;
}
