/*
 * Keeps the record of every camera stream and passes its signalling between the viewer and a child
 * process that makes the pictures. A request forks that process if there is none and adds a
 * stream; the viewer's offer and candidates then go out through `tell`, while answers, candidates
 * and losses come back as messages and change the same record. Once a second a clock sends each
 * stream that has not ended its present scene.
 */
import { fork, type ChildProcess } from 'node:child_process';
import { join } from 'node:path';
import { GLYPHS } from '../pictures/clockPhoto';

/** What a camera films. */
export type CameraScene = { progress: number; layers: string };

/** Relays that nobody runs here: viewer and printer reach each other without. */
const TURN_SERVERS = [
  { turn_server_uris: 'turn:127.0.0.1:3478?transport=udp', username: 'viewer', password: 'relay-1' },
  {
    turn_server_uris: ['turn:127.0.0.1:3479?transport=udp', 'turn:127.0.0.1:3479?transport=tcp'],
    username: 'viewer',
    password: 'relay-2',
  },
];

/** A stream whose viewer has gone without a word ends by itself. */
const SILENT_VIEWER_MS = 150_000;

/**
 * Told apart by the key that is present: `answer`, `candidate` or `isLost`.
 */
type Message =
  | { id: string; answer: { type: string; sdp: string } }
  | { id: string; candidate: object }
  | { id: string; isLost: true };

export type LiveCamera = {
  readonly id: string;
  readonly serial: string;
  readonly viewer: string;
  status: 'REQUESTED' | 'STREAMING' | 'ENDED';
  endedBy: string | null;
  answer: { type: string; sdp: string } | null;
  candidates: object[];
  takeOffer: (offer: { type: string; sdp: string }) => void;
  takeCandidate: (candidate: object) => void;
  beat: () => void;
  end: (by: string) => void;
};

/** The printers' cameras. They film in a process of their own, which starts with the first stream. */
export function createLiveCameras(sceneOf: (serial: string) => CameraScene | null) {
  // Ended streams stay in here: the next id is taken from the size, so removing one could give an
  // id out twice.
  const streams = new Map<string, LiveCamera>();
  let film: ChildProcess | null = null;
  let clock: ReturnType<typeof setInterval> | undefined;
  let turnServerCount = 0;

  // Without a connected process the message is dropped, not queued.
  const tell = (message: object) => film?.connected && film.send(message);

  function filmProcess() {
    if (film) return;
    film = fork(join(__dirname, 'film.mjs'), [JSON.stringify(GLYPHS)], {
      execArgv: [],
      stdio: ['ignore', 'ignore', 'inherit', 'ipc'],
    });
    film.on('message', (message: Message) => {
      const stream = streams.get(message.id);
      // What the process sent before it heard of the end may still arrive, and must not bring the
      // stream back to STREAMING.
      if (!stream || stream.status === 'ENDED') return;
      if ('answer' in message) {
        stream.answer = message.answer;
        stream.status = 'STREAMING';
      } else if ('candidate' in message) stream.candidates.push(message.candidate);
      else stream.end('lost');
    });
    clock = setInterval(() => {
      // `end` can be taken off its stream because it works on the enclosed `stream`, not on
      // `this`. Before the offer has arrived, the film process knows no such id and ignores the
      // scene.
      for (const { id, serial, status, end } of streams.values()) {
        if (status === 'ENDED') continue;
        const scene = sceneOf(serial);
        if (scene) tell({ id, scene });
        else end('camera off');
      }
    }, 1000);
    clock.unref();
  }

  function open(serial: string, viewer: string): LiveCamera {
    const id = `stream-${streams.size + 1}`;
    let watchdog: ReturnType<typeof setTimeout>;
    const stream: LiveCamera = {
      id,
      serial,
      viewer,
      status: 'REQUESTED',
      endedBy: null,
      answer: null,
      candidates: [],
      takeOffer(offer) {
        if (stream.status === 'ENDED') return;
        const scene = sceneOf(serial);
        // The first scene travels with the offer, so there is something to draw before the next
        // tick of the clock. The status stays REQUESTED until the answer comes back.
        if (scene) tell({ id, offer, scene });
        else stream.end('camera off');
      },
      takeCandidate: (remote) => tell({ id, remote }),
      // Each call starts the full 150 seconds anew; `open` makes the first, so a viewer who never
      // calls is covered too.
      beat() {
        clearTimeout(watchdog);
        watchdog = setTimeout(() => stream.end('silent viewer'), SILENT_VIEWER_MS);
        watchdog.unref();
      },
      end(by) {
        // The first reason stands: later calls change neither `endedBy` nor the process.
        if (stream.status === 'ENDED') return;
        clearTimeout(watchdog);
        stream.status = 'ENDED';
        stream.endedBy = by;
        tell({ id, end: true });
      },
    };
    stream.beat();
    return stream;
  }

  return {
    request(serial: string, viewer: string): LiveCamera | null {
      // A printer has at most one stream that has not ended; a second viewer gets null until then.
      const isTaken = [...streams.values()].some((stream) => stream.serial === serial && stream.status !== 'ENDED');
      if (isTaken) return null;
      filmProcess();
      const stream = open(serial, viewer);
      streams.set(stream.id, stream);
      return stream;
    },
    find: (id: string) => streams.get(id),
    /** The service sends a single one without a list around it. */
    turnServers: () => (turnServerCount === 1 ? TURN_SERVERS[0]! : TURN_SERVERS.slice(0, turnServerCount)),
    stop() {
      clearInterval(clock);
      film?.kill();
      film = null;
    },

    control: {
      /** What became of each stream. */
      liveStreams: () =>
        [...streams.values()].map(({ id, serial, status, endedBy }) => ({ id, serial, status, endedBy })),
      /** The picture of a running stream stands still; the connection notices nothing. */
      freezeCamera: ({ serial }: { serial: string }) => {
        for (const stream of streams.values()) if (stream.serial === serial) tell({ id: stream.id, freeze: true });
      },
      /** How many relays the service names, up to two. */
      turnServers: ({ count }: { count: number }) => {
        // 0 gives an empty list, 1 the bare first entry, 2 the list of both.
        turnServerCount = count;
      },
      endLiveStreams: () => {
        for (const stream of streams.values()) stream.end('printer');
      },
    },
  };
}
