// Pictures made of the mark: the app's icons, the splash screen's and the one that stands for a printer out of reach.

import { brandMarkPath } from './brand-mark.js';

/**
 * Width over height, about 1.504. It is the shape of the touch icon's box in build-brand-mark.js,
 * so the mark keeps the same proportions here.
 */
const MARK_RATIO = 144 / 95.7494;

/**
 * The picture has a viewBox but no size of its own. build-pictures.js reads the canvas back out of
 * this text and matches only whole numbers there, so width and height must be integers.
 */
const svg = (width, height, content) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}">${content}</svg>`;

/**
 * The mark in the middle of a square canvas. With 1024 and 560 the height is 372.36, so the box
 * begins at x 232 and y 325.82.
 */
function centredMark(canvas, width) {
  const height = width / MARK_RATIO;
  return brandMarkPath({ x: (canvas - width) / 2, y: (canvas - height) / 2, width, height });
}

/** Fills its square to the edge: the launcher cuts its own shape out of it. */
function appIcon({ light, accent, deep, ground }) {
  const mark = centredMark(1024, 560);
  // The order makes the depth: ground, then a shadow 14 units lower, then the mark, then its
  // bright edge. A stroke lies half on each side of its path, so the clip leaves 3.5 of its 7
  // units, on the inner side.
  return svg(
    1024,
    1024,
    `<defs>
      <radialGradient id="ground" cx="0.5" cy="0.42" r="0.75"><stop stop-color="${ground}"/><stop offset="1" stop-color="#0D0D0C"/></radialGradient>
      <linearGradient id="mark" x2="0" y2="1"><stop stop-color="${light}"/><stop offset="0.5" stop-color="${accent}"/><stop offset="1" stop-color="${deep}"/></linearGradient>
      <clipPath id="inside"><path d="${mark}"/></clipPath>
    </defs>
    <rect width="1024" height="1024" fill="url(#ground)"/>
    <path d="${mark}" transform="translate(0 14)" fill="#000" opacity="0.35"/>
    <path d="${mark}" fill="url(#mark)"/>
    <path d="${mark}" fill="none" stroke="#FFF" stroke-opacity="0.3" stroke-width="7" clip-path="url(#inside)"/>`,
  );
}

/**
 * No ground is painted, so the picture stays transparent around the mark.
 */
const splashIcon = svg(1024, 1024, `<path d="${centredMark(1024, 520)}" fill="#FF762C"/>`);

/** Android takes its shape alone. */
const notificationIcon = svg(96, 96, `<path d="${centredMark(96, 84)}" fill="#FFF"/>`);

const favicon = svg(
  64,
  64,
  `<rect width="64" height="64" rx="14" fill="#111110"/><path d="${centredMark(64, 46)}" fill="#FF762C"/>`,
);

/** The mark as a printed solid that stands on the floor, in isometric view. */
function standingMark({ top, rim, side, line }) {
  // The box is centred on the origin, so the matrix slants the mark about its own middle and then
  // moves that middle into place.
  const mark = brandMarkPath({ x: -72, y: -48, width: 144, height: 96 });
  // Greater depth moves a copy right and up, away from the viewer: depth 0 puts the middle at 106,
  // 106 and depth 24 at 125.2, 98.8.
  const standing = (depth) => `matrix(0.9 0.24 0 0.98 ${106 + depth * 0.8} ${106 - depth * 0.3})`;
  const depth = 24;
  // 48 copies half a unit apart, from depth 24 down to 0.5. The furthest comes first, because
  // later paths cover earlier ones; the front face at depth 0 is painted after them.
  const layers = Array.from({ length: depth * 2 }, (_, index) => {
    // Thin joints: the solid was printed in layers.
    const isJoint = index % 6 === 5;
    return `<path d="${mark}" transform="${standing(depth - index / 2)}" fill="${isJoint ? line : side}"/>`;
  }).join('');
  return svg(
    240,
    210,
    `<defs><linearGradient id="top" x2="1" y2="1"><stop stop-color="${top}"/><stop offset="1" stop-color="${rim}"/></linearGradient>
      <radialGradient id="floor"><stop stop-color="#000" stop-opacity="0.45"/><stop offset="1" stop-color="#000" stop-opacity="0"/></radialGradient></defs>
    <ellipse cx="118" cy="158" rx="54" ry="11" fill="url(#floor)"/>
    ${layers}
    <path d="${mark}" transform="${standing(0)}" fill="url(#top)" stroke="${top}" stroke-width="0.7" stroke-linejoin="round"/>`,
  );
}

/** Pictures by their place in assets/, each with its width in pixels. */
export const BRAND_DRAWINGS = {
  icon: { width: 1024, drawing: appIcon({ light: '#FFA066', accent: '#FF762C', deep: '#F0500A', ground: '#33302C' }) },
  'splash-icon': { width: 1024, drawing: splashIcon },
  'notification-icon': { width: 96, drawing: notificationIcon },
  favicon: { width: 64, drawing: favicon },
  'app-icons/vanguard-violet': {
    width: 512,
    drawing: appIcon({ light: '#D9C2FF', accent: '#B588FF', deep: '#8A50EE', ground: '#352B47' }),
  },
  'app-icons/vanguard-aqua': {
    width: 512,
    drawing: appIcon({ light: '#A9CEFF', accent: '#63A5FF', deep: '#2C78E8', ground: '#26344A' }),
  },
  'app-icons/vanguard-teal': {
    width: 512,
    drawing: appIcon({ light: '#7FE0E4', accent: '#30B9C0', deep: '#12858B', ground: '#1F3A3B' }),
  },
  'app-icons/vanguard-graphite': {
    width: 512,
    drawing: appIcon({ light: '#DAD5CB', accent: '#A8A49A', deep: '#76726A', ground: '#3C3A37' }),
  },
  'brand/BrandMarkIso-Dark': {
    width: 720,
    drawing: standingMark({ top: '#7D7B78', rim: '#5B5956', side: '#3B3A38', line: '#2A2928' }),
  },
  'brand/BrandMarkIso-Light': {
    width: 720,
    drawing: standingMark({ top: '#F7F4EC', rim: '#DDD9CF', side: '#BFBBB1', line: '#A39E93' }),
  },
};
