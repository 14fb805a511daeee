import { NATS_DEBUG } from '../../config';
import { traceFrames } from './protocolTrace';
import { reportEarlyClose } from './reportEarlyClose';

/** For the client, whose own type does not list this option. `onArrival` hears whenever the broker has sent something. */
export function socketOptions(onArrival: () => void): object {
  return {
    async wsFactory(url: string) {
      const socket = new WebSocket(url);
      reportEarlyClose(socket);
      socket.addEventListener('message', onArrival);
      if (NATS_DEBUG) traceFrames(socket);
      return { socket, encrypted: url.startsWith('wss://') };
    },
  };
}
