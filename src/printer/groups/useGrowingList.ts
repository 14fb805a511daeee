import { useEffect, useState } from 'react';

/** More than a phone shows at once. */
const BATCH = 30;

/** The list, at first only its beginning: the rest of a long one joins over the next frames, so that its screen opens at once. */
export function useGrowingList<Item>(items: readonly Item[]): readonly Item[] {
  const [count, setCount] = useState(BATCH);
  const isWhole = count >= items.length;
  useEffect(() => {
    if (isWhole) return undefined;
    const frame = requestAnimationFrame(() => setCount(count + BATCH));
    return () => cancelAnimationFrame(frame);
  }, [count, isWhole]);
  return isWhole ? items : items.slice(0, count);
}
