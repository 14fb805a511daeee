import { useEffect, useRef, type RefObject } from 'react';

const BEFORE_MOUNT = abortedSignal();

/** Holds a signal that aborts when the calling element goes away. */
export function useUnmountSignal(): Readonly<RefObject<AbortSignal>> {
  const signal = useRef(BEFORE_MOUNT);
  useEffect(() => {
    const controller = new AbortController();
    signal.current = controller.signal;
    return () => controller.abort();
  }, []);
  return signal;
}

function abortedSignal(): AbortSignal {
  const controller = new AbortController();
  controller.abort();
  return controller.signal;
}
