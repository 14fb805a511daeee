import { useCallback, useEffect, useState } from 'react';

import { DECISION_MS } from './decisionTime';

interface Rest {
  isResting: boolean;
  /** Something has moved once more: a rest that has not ended begins anew. */
  moveAgain: () => void;
}

/** For a moment after each change of the value, what stands there now answers no press that was meant for another. */
export function useRestAfter(value: unknown): Rest {
  const [shown, setShown] = useState({ value, isResting: false });
  if (!Object.is(shown.value, value)) setShown({ value, isResting: true });
  useEffect(() => {
    if (!shown.isResting) return undefined;
    let timer: ReturnType<typeof setTimeout> | undefined;
    // An app that is busy shows the change late, and nobody can read it before.
    const frame = requestAnimationFrame(() => {
      timer = setTimeout(() => setShown((last) => ({ ...last, isResting: false })), DECISION_MS);
    });
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
    };
  }, [shown]);
  const moveAgain = useCallback(() => setShown((last) => (last.isResting ? { ...last } : last)), []);
  return { isResting: shown.isResting, moveAgain };
}
