import { useEffect, useState } from 'react';

/** Longer than a finger needs that is on its way already. */
const REST_MS = 600;

/** True for a moment after the value has changed. */
export function useRestAfter(value: unknown): boolean {
  const [settled, setSettled] = useState(value);
  useEffect(() => {
    if (value === settled) return undefined;
    const timer = setTimeout(() => setSettled(value), REST_MS);
    return () => clearTimeout(timer);
  }, [value, settled]);
  return value !== settled;
}
