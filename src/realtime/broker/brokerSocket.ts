import { NATS_DEBUG } from '../../config';
import { traceFrames } from '../broadcasts/protocolTrace';

/**
 * Opens the broker client's socket. When one closes before the broker's greeting the client waits for ever: it hears
 * only of errors then, so here the close becomes one.
 */
async function openBrokerSocket(url: string) {
  const socket = new WebSocket(url);
  let isGreeted = false;
  socket.addEventListener('message', () => {
    isGreeted = true;
  });
  socket.addEventListener('close', (event) => {
    // phone and browser have types of their own for these events; the client reads a message, if there is one
    const report = socket.onerror as ((event: unknown) => void) | null;
    if (!isGreeted) report?.(event);
  });
  if (NATS_DEBUG) traceFrames(socket);
  return { socket, encrypted: url.startsWith('wss://') };
}

/** The client's own type does not list this option. */
export const SOCKET_OPTIONS: object = { wsFactory: openBrokerSocket };
