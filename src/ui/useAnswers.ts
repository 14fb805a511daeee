import { useEffect, useState } from 'react';

import { DECISION_MS } from './decisionTime';

/** Whether what opens over the screens answers touches: from the moment when the user can have read it, until it closes. */
export function useAnswers(isOpen: boolean): boolean {
  const [wasRead, setRead] = useState(false);
  useEffect(() => {
    if (!isOpen) return undefined;
    const timer = setTimeout(() => setRead(true), DECISION_MS);
    return () => {
      clearTimeout(timer);
      setRead(false);
    };
  }, [isOpen]);
  return isOpen && wasRead;
}
