/**
 * When a socket closes before the broker's greeting, the broker's client waits for ever: it hears only of errors then. So
 * here the close becomes one.
 */
export function reportEarlyClose(socket: WebSocket): void {
  let isGreeted = false;
  socket.addEventListener('message', () => {
    isGreeted = true;
  });
  socket.addEventListener('close', (event) => {
    // phone and browser have types of their own for these events; the client reads a message, if there is one
    const report = socket.onerror as ((event: unknown) => void) | null;
    if (!isGreeted) report?.(event);
  });
}
