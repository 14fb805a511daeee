import { startTransition, useEffect, useState } from 'react';

import { afterFirstPicture } from '../platform/firstPicture';

/** True as soon as the app has had a moment to itself, in which something can be made before it is asked for. */
export function useIdleOnce(): boolean {
  const [wasIdle, setWasIdle] = useState(false);
  useEffect(() => {
    let isMounted = true;
    afterFirstPicture(() => {
      if (isMounted) startTransition(() => setWasIdle(true));
    });
    return () => {
      isMounted = false;
    };
  }, []);
  return wasIdle;
}
