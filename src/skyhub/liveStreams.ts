/*
 * Carries the signalling between a viewer and a printer's camera over REST, so that the two can
 * set up a WebRTC connection. `requestStream` comes first, as its id is part of every later path;
 * the viewer then fetches the relay servers, posts an offer and its own candidates, and asks for
 * those of the printer. Nothing is pushed or kept here: a caller has to repeat `getAnswer` and
 * `getIceCandidates` until the printer has replied, since both turn "not ready" into an empty
 * result.
 */
import { either, list, needed, number, record, text, type ValueOf } from '../lib/shapes';
import { HttpError } from '../lib/http';
import { readBody, readRest } from '../session/readRest';
import { SessionInactiveError, sendRest } from '../session/restClient';
import { restPath } from '../session/restPath';
import { webrtcLog } from '../telemetry/appLog';

const turnServer = record({
  turn_server_uris: needed(either(text, list(text))),
  username: text,
  password: text,
});
const description = record({ type: needed(text), sdp: needed(text) });
const candidate = record({
  candidate: needed(text),
  sdpMid: text,
  sdpMLineIndex: number,
  usernameFragment: text,
});
/**
 * Comes wrapped in an object or as a bare list; `getIceCandidates` makes one list of both.
 */
const candidates = either(record({ candidates: needed(list(candidate)) }), list(candidate));
const status = record({ status: text, termination_reason: text });

type TurnServerRecord = ValueOf<typeof turnServer>;
type SessionDescription = ValueOf<typeof description>;
type IceCandidate = ValueOf<typeof candidate>;
type StreamStatusReply = ValueOf<typeof status>;

/** Asks a printer for a stream of its camera and gives the id of the stream. */
export async function requestStream(serial: string): Promise<string> {
  webrtcLog.log(`Requesting stream for printer: ${serial}`);
  const reply = await readRest(
    { url: restPath`/live_stream/v1/request/${serial}`, method: 'POST', data: {}, answerOutlivesSession: true },
    record({ stream_id: needed(text), status: text }),
  );
  webrtcLog.log(`Stream requested, stream_id: ${reply.stream_id} status: ${reply.status}`);
  return reply.stream_id;
}

export async function getTurnServers(streamId: string): Promise<TurnServerRecord[]> {
  const url = restPath`/live_stream/v1/stream/${streamId}/viewer/turn-server`;
  const reply = await readRest({ url }, either(list(turnServer), turnServer));
  // A single server is accepted in place of a list, so callers get an array either way.
  const servers = Array.isArray(reply) ? reply : [reply];
  webrtcLog.log(
    `Got ${servers.length} TURN servers: ${servers.flatMap((server) => server.turn_server_uris).join(' ')}`,
  );
  return servers;
}

export async function sendOffer(streamId: string, sdp: string): Promise<void> {
  const url = restPath`/live_stream/v1/stream/${streamId}/viewer/offer`;
  await sendRest({ url, method: 'POST', data: { sdp, type: 'offer' } });
}

/** Null while the printer has not answered. */
export async function getAnswer(streamId: string): Promise<SessionDescription | null> {
  const url = restPath`/live_stream/v1/stream/${streamId}/printer/answer`;
  // Only the two statuses in `readyOr` give null. A failure of another kind rejects, so a caller
  // that repeats the call can tell waiting from an error.
  return readyOr(null, async () => readBody(await sendRest({ url }), description));
}

export async function sendIceCandidate(streamId: string, local: IceCandidate): Promise<void> {
  const url = restPath`/live_stream/v1/stream/${streamId}/viewer/ice-candidate`;
  // An undefined value would vanish in JSON, so a missing fragment goes out as an explicit null.
  const { usernameFragment = null, ...others } = local;
  await sendRest({ url, method: 'POST', data: { candidate: { ...others, usernameFragment } } });
}

/** All that the printer has told so far, again at each call. */
export async function getIceCandidates(streamId: string): Promise<IceCandidate[]> {
  const url = restPath`/live_stream/v1/stream/${streamId}/printer/ice-candidate`;
  const reply = await readyOr([], async () => readBody(await sendRest({ url }), candidates));
  // The empty list for a printer that is not ready also passes through here as an array.
  return Array.isArray(reply) ? reply : reply.candidates;
}

export function getStreamStatus(streamId: string): Promise<StreamStatusReply> {
  return readRest({ url: restPath`/live_stream/v1/stream/${streamId}/status` }, status);
}

export async function registerHeartbeat(streamId: string): Promise<void> {
  await sendRest({ url: restPath`/live_stream/v1/stream/${streamId}/viewer/heartbeat`, method: 'POST', data: {} });
}

/** Also goes out in the middle of a sign-out, and when the page closes. */
export async function stopStream(streamId: string): Promise<void> {
  const url = restPath`/live_stream/v1/stream/${streamId}/viewer/stop`;
  await sendRest({ url, method: 'POST', data: {}, allowWithoutSession: true, keepalive: true });
}

/** A printer that is not ready yet is no failure. */
async function readyOr<T>(notYet: T, ask: () => Promise<T>): Promise<T> {
  try {
    return await ask();
  } catch (error) {
    // 425 is "Too Early". Everything else, such as a 500 or a 403, is thrown on, so that
    // `isAuthFailure` can still recognise a refusal.
    if (error instanceof HttpError && (error.status === 404 || error.status === 425)) return notYet;
    throw error;
  }
}

export function isAuthFailure(error: unknown): boolean {
  // An `HttpError` may have no status, as when the network failed; the 0 then matches neither code
  // and the result is false.
  return (
    error instanceof SessionInactiveError || (error instanceof HttpError && [401, 403].includes(error.status ?? 0))
  );
}

export function isTerminalStreamStatus(word: string | undefined): boolean {
  // Compares the exact upper-case words. A reply may lack its status, and `undefined` counts as
  // not ended.
  return word === 'ENDED' || word === 'CANCELLED';
}
