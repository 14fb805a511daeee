import { useLayoutEffect, useState } from 'react';

import { whenRead } from './whenRead';

/** Whether what opens over the screens answers touches: from the moment when the user can have read it, until it closes. */
export function useAnswers(isOpen: boolean): boolean {
  const [wasRead, setRead] = useState(false);
  useLayoutEffect(() => {
    if (!isOpen) return undefined;
    const stop = whenRead(() => setRead(true));
    return () => {
      stop();
      setRead(false);
    };
  }, [isOpen]);
  return isOpen && wasRead;
}
