/**
 * Writes one console line per protocol frame: its verb, its subject and its size. The client's own trace writes whole
 * frames, and with them the access token, the credentials and Wi-Fi passwords.
 */
export function traceFrames(socket: WebSocket): void {
  const send = socket.send.bind(socket);
  socket.send = (data) => {
    console.debug(`[nats] > ${describeFrame(data)}`);
    send(data);
  };
  socket.addEventListener('message', (event) => console.debug(`[nats] < ${describeFrame(event.data)}`));
}

const FRAME_HEAD = /^(?:(H?PUB|H?MSG|SUB|UNSUB) (\S+)|(CONNECT|INFO|PING|PONG|\+OK|-ERR))/;

function describeFrame(data: unknown): string {
  const bytes = data instanceof ArrayBuffer ? new Uint8Array(data) : data;
  if (!(bytes instanceof Uint8Array)) return 'unreadable frame';
  const head = FRAME_HEAD.exec(new TextDecoder().decode(bytes.subarray(0, 256)));
  const what = head ? (head[3] ?? `${head[1]} ${head[2]}`) : 'continued';
  return `${what} (${bytes.length} bytes)`;
}
