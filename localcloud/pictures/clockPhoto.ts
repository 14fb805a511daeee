import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { deflateSync, inflateSync } from 'node:zlib';
import { PHOTO_NAME } from '../printers/jobLibrary';
import { pngChunk } from './pngChunk';

/** Three dots wide, five high. */
export const GLYPHS: Record<string, string> = {
  0: '111101101101111',
  1: '010110010010111',
  2: '111001111100111',
  3: '111001111001111',
  4: '101101111001001',
  5: '111100111001111',
  6: '111100111101111',
  7: '111001001001001',
  8: '111101111101111',
  9: '111101111001111',
  ':': '000010000010000',
  '/': '001001010100100',
};
const WIDTH = 3;
const DOT = 5;
const LEFT = 16;
const TOP = 318;
const WHITE = [255, 255, 255, 255];

/** What the printer's camera sees, with the time of day in a corner. */
export function clockPhoto(takenAt: Date): Buffer {
  const picture = readFileSync(join(__dirname, PHOTO_NAME));
  const size = picture.readUInt32BE(16);
  const start = picture.indexOf('IDAT') - 4;
  const rows = inflateSync(picture.subarray(start + 8, start + 8 + picture.readUInt32BE(start)));
  const paint = (x: number, y: number) => rows.set(WHITE, y * (1 + size * 4) + 1 + x * 4);
  [...takenAt.toTimeString().slice(0, 8)].forEach((sign, place) => {
    [...GLYPHS[sign]!].forEach((dot, index) => {
      if (dot === '0') return;
      const x = LEFT + (place * (WIDTH + 1) + (index % WIDTH)) * DOT;
      const y = TOP + Math.floor(index / WIDTH) * DOT;
      for (let pixel = 0; pixel < DOT * DOT; pixel += 1) paint(x + (pixel % DOT), y + Math.floor(pixel / DOT));
    });
  });
  const data = deflateSync(rows, { level: 1 });
  return Buffer.concat([picture.subarray(0, start), pngChunk('IDAT', data), pngChunk('IEND', Buffer.alloc(0))]);
}
