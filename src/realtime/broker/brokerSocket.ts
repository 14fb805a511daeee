import { NATS_DEBUG } from '../../config';
import { traceFrames } from './protocolTrace';
import { reportEarlyClose } from './reportEarlyClose';

async function openBrokerSocket(url: string) {
  const socket = new WebSocket(url);
  reportEarlyClose(socket);
  if (NATS_DEBUG) traceFrames(socket);
  return { socket, encrypted: url.startsWith('wss://') };
}

/** The client's own type does not list this option. */
export const SOCKET_OPTIONS: object = { wsFactory: openBrokerSocket };
