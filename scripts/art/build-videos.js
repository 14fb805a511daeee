// Films the welcome scenes for the local cloud: each a loop of three seconds that begins as its still picture.
import { mkdir, writeFile } from 'node:fs/promises';

import { withBrowser } from './browser.js';
import { scenesAt } from './scene-drawings.js';

const FOLDER = new URL('../../localcloud/videos/', import.meta.url);
const SIZE = { width: 540, height: 1080 };
const SECONDS = 3;
const FRAMES_PER_SECOND = 25;
const BITS_PER_SECOND = 1_400_000;

/** Runs in the page. */
async function film({ drawings, width, height, framesPerSecond, bitsPerSecond }) {
  // The function is sent to the page as text, so it can use only its argument and what the browser
  // offers, not the constants above. The frames are decoded beforehand to keep that work out of
  // the timed loop.
  const frames = await Promise.all(
    drawings.map(async (drawing) => {
      const image = new Image(width, height);
      image.src = URL.createObjectURL(new Blob([drawing], { type: 'image/svg+xml' }));
      await image.decode();
      return createImageBitmap(image, { resizeWidth: width, resizeHeight: height });
    }),
  );
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  const context = canvas.getContext('2d');
  // At a rate of 0 the stream takes a picture only when `requestFrame` asks for one.
  const stream = canvas.captureStream(0);
  const recorder = new MediaRecorder(stream, {
    mimeType: 'video/webm;codecs=vp9',
    videoBitsPerSecond: bitsPerSecond,
  });
  const pieces = [];
  recorder.ondataavailable = ({ data }) => pieces.push(data);
  // The recorder hands over its last data before it reports the stop, so `pieces` is complete once
  // this resolves.
  const stopped = new Promise((resolve) => (recorder.onstop = resolve));
  recorder.start();
  const start = performance.now();
  for (const [index, frame] of frames.entries()) {
    // Measured from the start, so that delays do not add up: frame 10 is due after 400 ms however
    // late frame 9 was.
    const wait = start + (index * 1000) / framesPerSecond - performance.now();
    if (wait > 0) await new Promise((resolve) => setTimeout(resolve, wait));
    context.drawImage(frame, 0, 0);
    stream.getVideoTracks()[0].requestFrame();
  }
  // Gives the last frame its own 40 ms.
  await new Promise((resolve) => setTimeout(resolve, 1000 / framesPerSecond));
  recorder.stop();
  await stopped;
  const bytes = new Uint8Array(await new Blob(pieces).arrayBuffer());
  // The result travels back as plain data, hence as base64 text.
  return btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''));
}

await mkdir(FOLDER, { recursive: true });
await withBrowser(async (browser) => {
  const count = SECONDS * FRAMES_PER_SECOND;
  // 75 moments from 0 to 74/75. Moment 1 is left out, as the loop goes on with 0 there.
  const moments = Array.from({ length: count }, (_, index) => scenesAt(index / count));
  // The order of the scenes gives the files their numbers, from 1.
  for (const [index, name] of Object.keys(moments[0]).entries()) {
    const page = await browser.newPage();
    const video = await page.evaluate(film, {
      // a picture without a size of its own is drawn at the size of its first use
      drawings: moments.map((scenes) =>
        scenes[name].replace('<svg ', `<svg width="${SIZE.width}" height="${SIZE.height}" `),
      ),
      ...SIZE,
      framesPerSecond: FRAMES_PER_SECOND,
      bitsPerSecond: BITS_PER_SECOND,
    });
    await writeFile(new URL(`welcome-${index + 1}.webm`, FOLDER), Buffer.from(video, 'base64'));
    await page.close();
  }
});
