import { useCallback, useLayoutEffect, useState } from 'react';

import { whenRead } from './whenRead';

interface Rest {
  isResting: boolean;
  /** Something has moved once more: a rest that has not ended begins anew. */
  moveAgain: () => void;
}

/** For a moment after each change of the value, what stands there now answers no press that was meant for another. */
export function useRestAfter(value: unknown): Rest {
  const [shown, setShown] = useState({ value, isResting: false });
  if (!Object.is(shown.value, value)) setShown({ value, isResting: true });
  useLayoutEffect(() => {
    if (!shown.isResting) return undefined;
    return whenRead(() => setShown((last) => ({ ...last, isResting: false })));
  }, [shown]);
  const moveAgain = useCallback(() => setShown((last) => (last.isResting ? { ...last } : last)), []);
  return { isResting: shown.isResting, moveAgain };
}
