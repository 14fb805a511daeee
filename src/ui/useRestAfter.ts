import { useEffect, useState } from 'react';

import { DECISION_MS } from './decisionTime';

/** True for a moment after the value has changed: what stands there now answers no press that was meant for another. */
export function useRestAfter(value: unknown): boolean {
  const [settled, setSettled] = useState(value);
  useEffect(() => {
    if (value === settled) return undefined;
    const timer = setTimeout(() => setSettled(value), DECISION_MS);
    return () => clearTimeout(timer);
  }, [value, settled]);
  return value !== settled;
}
