import { useEffect, useState } from 'react';

/**
 * For what a printer was asked to do and has not yet begun: true from the call of the returned function until the
 * printer reports it, or until the time is up.
 */
export function useAwaitedReport(isReported: boolean, limitMs: number): [isAwaited: boolean, awaitReport: () => void] {
  const [isAwaited, setIsAwaited] = useState(false);
  if (isAwaited && isReported) setIsAwaited(false);
  useEffect(() => {
    if (!isAwaited) return undefined;
    const timer = setTimeout(() => setIsAwaited(false), limitMs);
    return () => clearTimeout(timer);
  }, [isAwaited, limitMs]);
  return [isAwaited, () => setIsAwaited(true)];
}
