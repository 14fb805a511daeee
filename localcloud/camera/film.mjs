// Films the simulated prints. In a process of its own: the library ends the one in which it has sent a picture.
import wrtc from '@roamhq/wrtc';

const WIDTH = 640;
const HEIGHT = 480;
const FRAME_MS = 100;
const LAYERS = 40;
/** Each sign as dots, three wide. */
const GLYPHS = JSON.parse(process.argv[2]);
const DOT = 4;
const INK = [30, 128, 128];

const peers = new Map();

/** Fills a box of the picture with one colour; all measures are even. */
function box(picture, x, y, width, height, [luma, blue, red]) {
  for (let row = y; row < y + height; row++) picture.fill(luma, row * WIDTH + x, row * WIDTH + x + width);
  const planes = [
    [WIDTH * HEIGHT, blue],
    [(WIDTH * HEIGHT * 5) / 4, red],
  ];
  for (const [plane, value] of planes) {
    for (let row = y / 2; row < (y + height) / 2; row++) {
      picture.fill(value, plane + (row * WIDTH + x) / 2, plane + (row * WIDTH + x + width) / 2);
    }
  }
}

function write(picture, text, left, top) {
  [...text].forEach((sign, place) => {
    [...GLYPHS[sign]].forEach((dot, index) => {
      const x = left + (place * 4 + (index % 3)) * DOT;
      if (dot === '1') box(picture, x, top + Math.floor(index / 3) * DOT, DOT, DOT, INK);
    });
  });
}

/** The chamber with a print that grows down from its platform, its layer and the time; a light runs along the top. */
function draw(picture, { progress, layers }, frame) {
  box(picture, 0, 0, WIDTH, HEIGHT, [52, 132, 124]);
  box(picture, 80, 420, 480, 24, [110, 130, 126]);
  box(picture, 160, 116, 320, 28, [170, 128, 128]);
  const grown = Math.round(progress * LAYERS);
  for (let layer = 0; layer < grown; layer++) {
    const inset = 2 * Math.round(10 + 10 * Math.sin(layer / 5));
    box(picture, 220 + inset, 144 + layer * 6, 200 - 2 * inset, 6, [140 + (layer % 2) * 14, 70, 190]);
  }
  box(picture, 16 + 20 * (frame % 30), 16, 16, 16, [220, 120, 130]);
  // on the platform, which is within what a tall screen shows
  write(picture, layers, 170, 120);
  write(picture, new Date().toTimeString().slice(0, 8), 346, 120);
}

async function answer(id, offer, scene) {
  const peer = new wrtc.RTCPeerConnection({ iceServers: [] });
  const source = new wrtc.nonstandard.RTCVideoSource();
  const track = source.createTrack();
  const picture = new Uint8ClampedArray((WIDTH * HEIGHT * 3) / 2);
  const filmed = { peer, scene, isFrozen: false, close: () => {} };
  let frame = 0;
  const timer = setInterval(() => {
    if (filmed.isFrozen) return;
    draw(picture, filmed.scene, (frame += 1));
    source.onFrame({ width: WIDTH, height: HEIGHT, data: picture });
  }, FRAME_MS);
  filmed.close = () => {
    clearInterval(timer);
    track.stop();
    peer.close();
    peers.delete(id);
  };
  peers.set(id, filmed);
  peer.onicecandidate = ({ candidate }) => candidate && process.send({ id, candidate: candidate.toJSON() });
  peer.onconnectionstatechange = () => {
    if (peer.connectionState !== 'failed') return;
    filmed.close();
    process.send({ id, isLost: true });
  };
  await peer.setRemoteDescription(offer);
  peer.addTrack(track, new wrtc.MediaStream());
  await peer.setLocalDescription(await peer.createAnswer());
  // The addresses come later, one by one, as from a real printer.
  const sdp = peer.localDescription.sdp.replace(/^a=candidate.*\r\n/gm, '');
  process.send({ id, answer: { type: 'answer', sdp } });
}

process.on('message', ({ id, offer, remote, scene, freeze, end }) => {
  const filmed = peers.get(id);
  if (offer)
    answer(id, offer, scene).catch((error) => {
      // who has closed the picture meanwhile wants no answer
      if (peers.has(id)) throw error;
    });
  else if (remote)
    filmed?.peer.addIceCandidate(remote).catch(() => {}); // others may do
  else if (end) filmed?.close();
  else if (filmed && freeze) filmed.isFrozen = true;
  else if (filmed) filmed.scene = scene;
});
// The library would end a process that ends by itself with an error.
process.on('disconnect', () => process.exit(0));
process.on('SIGTERM', () => process.exit(0));
