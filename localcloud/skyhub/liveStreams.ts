/*
 * Passes on what a viewer and a printer's camera need for a WebRTC connection. The viewer requests
 * a stream for a serial and gets its id, posts an offer, then polls for the printer's answer and
 * ICE candidates while sending its own. Heartbeat, status and stop use the same id.
 */
import type { LiveCamera } from '../camera/liveCameras';
import type { ApiReply, ApiRequest } from '../httpServer';
import type { SkyhubRoutes } from './routes';

export type LiveCameras = {
  /** Null when somebody else is watching. */
  request: (serial: string, viewer: string) => LiveCamera | null;
  find: (id: string) => LiveCamera | undefined;
  turnServers: () => object;
};

const STREAM = '/live_stream/v1/stream/:id';

/** How viewer and printer find each other. Neither is ready at once. */
export function liveStreamsRoutes({ cameras }: { cameras: LiveCameras }): SkyhubRoutes {
  // Wraps the handlers that work on an existing stream, so that each gets the stream itself and
  // need not look it up.
  const ofStream =
    (answer: (stream: LiveCamera, request: ApiRequest) => ApiReply): SkyhubRoutes[string] =>
    ({ username }, request) => {
      const stream = cameras.find(request.params.id!);
      // An unknown id gives an undefined viewer, which equals no username, so it ends in the same
      // 404 as a stream that another user watches.
      return stream?.viewer === username ? answer(stream, request) : { status: 404, json: { detail: 'Not found.' } };
    };
  const done = { json: {} };

  return {
    'POST /live_stream/v1/request/:serial': ({ username, printers }, { params }) => {
      // Whether the account has the printer is tested here, when the stream is requested; the
      // later calls compare the viewer's username instead.
      if (!printers.includes(params.serial!)) return { status: 404, json: { detail: 'Not found.' } };
      const stream = cameras.request(params.serial!, username);
      return stream
        ? { json: { stream_id: stream.id, status: stream.status } }
        : { status: 409, json: { detail: 'Somebody else is watching.' } };
    },
    [`GET ${STREAM}/viewer/turn-server`]: ofStream(() => ({ json: cameras.turnServers() })),
    [`POST ${STREAM}/viewer/offer`]: ofStream((stream, { body }) => {
      // The reply does not carry the printer's answer. The viewer fetches that from its own route,
      // which says 425 until there is one.
      stream.takeOffer(body as { type: string; sdp: string });
      return done;
    }),
    [`GET ${STREAM}/printer/answer`]: ofStream(({ answer }) =>
      answer ? { json: answer } : { status: 425, json: { detail: 'Too early.' } },
    ),
    [`POST ${STREAM}/viewer/ice-candidate`]: ofStream((stream, { body }) => {
      // Each request brings one candidate, wrapped in an object, and only the inner part is handed
      // on.
      stream.takeCandidate((body as { candidate: object }).candidate);
      return done;
    }),
    [`GET ${STREAM}/printer/ice-candidate`]: ofStream(({ candidates }) =>
      candidates.length > 0 ? { json: { candidates } } : { status: 404, json: { detail: 'None yet.' } },
    ),
    [`GET ${STREAM}/status`]: ofStream(({ status, endedBy }) => ({
      json: { status, termination_reason: endedBy },
    })),
    [`POST ${STREAM}/viewer/heartbeat`]: ofStream((stream) => {
      stream.beat();
      return done;
    }),
    [`POST ${STREAM}/viewer/stop`]: ofStream((stream) => {
      stream.end('viewer');
      return done;
    }),
  };
}
