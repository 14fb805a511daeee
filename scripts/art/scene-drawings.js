// The three pictures behind the welcome pages: the printers at work in the dark. The page's text covers the lower part.

import { printerAtWork } from './printer-drawings.js';

const CANVAS = { width: 540, height: 1080 };
const TABLE = 640;

/** A printer that stands on the table, with its reflection. `at` is its middle, `size` its canvas' width. */
function printer(name, at, size, work, light = 1) {
  const height = (size * 4) / 3;
  const picture = `data:image/svg+xml;base64,${Buffer.from(printerAtWork(name, work)).toString('base64')}`;
  const floor = height * (378 / 400);
  const image = `<image href="${picture}" width="${size}" height="${height}" style="filter: brightness(${light})"/>`;
  const [left, top] = [at - size / 2, TABLE - floor];
  return `
    <g mask="url(#fade)"><g transform="translate(${left} ${TABLE + floor}) scale(1 -1)" opacity="0.22">${image}</g></g>
    <g transform="translate(${left} ${top})">${image}</g>`;
}

function scene({ glow, glowAt, content, behind = '' }) {
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${CANVAS.width} ${CANVAS.height}">
    <defs>
      <linearGradient id="wall" x2="0" y2="1"><stop stop-color="#0B0B0B"/><stop offset="1" stop-color="#1B1A18"/></linearGradient>
      <radialGradient id="glow"><stop stop-color="${glow}" stop-opacity="0.5"/><stop offset="0.5" stop-color="${glow}" stop-opacity="0.14"/><stop offset="1" stop-color="${glow}" stop-opacity="0"/></radialGradient>
      <linearGradient id="table" x2="0" y2="1"><stop stop-color="#242220"/><stop offset="0.3" stop-color="#121110"/><stop offset="1" stop-color="#050505"/></linearGradient>
      <linearGradient id="away" x2="0" y2="1"><stop stop-color="#FFF"/><stop offset="1" stop-color="#000"/></linearGradient>
      <mask id="fade" maskUnits="userSpaceOnUse" x="0" y="${TABLE}" width="540" height="240"><rect y="${TABLE}" width="540" height="240" fill="url(#away)"/></mask>
    </defs>
    <rect width="540" height="${TABLE}" fill="url(#wall)"/>
    ${behind}
    <circle cx="${glowAt[0]}" cy="${glowAt[1]}" r="430" fill="url(#glow)"/>
    <rect y="${TABLE - 14}" width="540" height="${CANVAS.height - TABLE + 14}" fill="url(#table)"/>
    <rect y="${TABLE - 14}" width="540" height="1.5" fill="#FFF" opacity="0.12"/>
    ${content}
  </svg>`;
}

const moon = `<g transform="translate(48 130)">
    <rect width="190" height="250" rx="6" fill="#16202E"/>
    <circle cx="50" cy="66" r="23" fill="#E9E4D4"/><circle cx="40" cy="59" r="21" fill="#16202E"/>
    ${[
      [22, 24],
      [74, 108],
      [126, 40],
      [44, 170],
      [120, 150],
      [150, 96],
    ]
      .map(([x, y]) => `<circle cx="${x}" cy="${y}" r="1.6" fill="#FFF" opacity="0.7"/>`)
      .join('')}
    <path d="M95 0V250M0 125H190" stroke="#0B0B0B" stroke-width="7"/><rect width="190" height="250" rx="6" fill="none" stroke="#2A2826" stroke-width="9"/>
  </g>`;

/** How far, from 0 to 1, a printer has raised its platform: it prints a layer, lifts it off the tank, and goes back. */
function raised(time) {
  const turn = time - Math.floor(time);
  return turn < 0.4 ? 0 : Math.sin(((turn - 0.4) / 0.6) * Math.PI) ** 2;
}

/** A printer's work at a moment of the loop. All is as in the still picture at its start. */
const layer = (time) => ({ lift: 17 * raised(time), light: 1 - 0.75 * raised(time) });

/** The three scenes at a moment of a loop that lasts from 0 to 1. */
export const scenesAt = (time) => ({
  'onboarding-1': scene({
    glow: '#4E9FD0',
    glowAt: [270, 430],
    content: printer('TavoCielo', 270, 560, layer(time)),
  }),
  'onboarding-2': scene({
    glow: '#E0673F',
    glowAt: [240, 430],
    content: printer('TavoBrioMax', 270, 560, layer(time)),
  }),
  'onboarding-3': scene({
    glow: '#7E62C4',
    glowAt: [330, 440],
    behind: moon,
    content:
      printer('TavoBrioMed', 106, 320, layer(time + 0.3), 0.72) +
      printer('PyxaOne', 448, 320, { aim: 0.24 * Math.cos(4 * Math.PI * time) }, 0.72) +
      printer('TavoAlto', 275, 440, layer(time)),
  }),
});
