import { useSyncExternalStore } from 'react';
import { AppState } from 'react-native';

import { createListeners } from '../lib/listeners';

/** No two texts of a screen differ for longer than that. */
const TICK_MS = 1000;

const readers = createListeners();
let reading = 0;
let stop = () => {};

function subscribe(onTick: () => void): () => void {
  const unsubscribe = readers.subscribe(onTick);
  reading += 1;
  if (reading === 1) stop = start();
  return () => {
    unsubscribe();
    reading -= 1;
    if (reading === 0) stop();
  };
}

function start(): () => void {
  const timer = setInterval(readers.notify, TICK_MS);
  // timers rest while the app is away
  const returning = AppState.addEventListener('change', readers.notify);
  return () => {
    clearInterval(timer);
    returning.remove();
  };
}

/**
 * What `read` makes of the present moment. The whole app has this one clock, and only who reads another value than before
 * is drawn again. So the value is a plain one, cheap to find, and as coarse as what is shown of it.
 */
export function useClock<Value extends string | number | boolean | null>(read: (now: number) => Value): Value {
  return useSyncExternalStore(subscribe, () => read(Date.now()));
}

const MINUTE_MS = 60_000;

/** In whole minutes, from the first hour on in whole hours: as exactly as any age is told. */
export function ageInMinutes(time: Date | number, now: number = Date.now()): number {
  const minutes = Math.max(0, Math.floor((now - Number(time)) / MINUTE_MS));
  return minutes < 60 ? minutes : minutes - (minutes % 60);
}

/** How long ago something was, by `ageInMinutes`; null where that is not known. */
export function useAge(time: Date | number): number;
export function useAge(time: Date | number | null): number | null;
export function useAge(time: Date | number | null): number | null {
  return useClock((now) => (time === null ? null : ageInMinutes(time, now)));
}

/** When the present day began, for texts that name another day. */
export function useToday(): number {
  return useClock((now) => new Date(now).setHours(0, 0, 0, 0));
}
