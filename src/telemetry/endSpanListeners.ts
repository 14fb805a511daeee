import type { CrashClient } from '../platform/crashClientTypes';

type Client = NonNullable<ReturnType<CrashClient['getClient']>>;

/** No navigation is measured for longer than 10 minutes. */
const LONGEST_SPAN_MS = 11 * 60_000;

/**
 * The library listens for the end of each measured navigation and never stops, which would keep all of them in memory.
 * To be called when the client is set up: what listens by then stays.
 */
export function endSpanListeners(client: Pick<Client, 'on'>): void {
  const listen = client.on.bind(client) as (hook: string, callback: () => void) => () => void;
  const listeners: { addedAt: number; stop: () => void }[] = [];
  const on: typeof listen = (hook, callback) => {
    const stop = listen(hook, callback);
    if (hook === 'spanEnd') {
      const addedAt = Date.now();
      while (listeners[0] && addedAt - listeners[0].addedAt > LONGEST_SPAN_MS) listeners.shift()?.stop();
      listeners.push({ addedAt, stop });
    }
    return stop;
  };
  client.on = on as Client['on'];
}
