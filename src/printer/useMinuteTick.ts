import { useEffect, useState } from 'react';
import { AppState } from 'react-native';

const MINUTE_MS = 60_000;

/** The current time, renewed every minute and when the user returns, for texts that age. */
export function useMinuteTick(intervalMs: number = MINUTE_MS): number {
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    const renew = () => setNow(Date.now());
    const timer = setInterval(renew, intervalMs);
    const returning = AppState.addEventListener('change', renew);
    return () => {
      clearInterval(timer);
      returning.remove();
    };
  }, [intervalMs]);
  return now;
}
