/** The game's own colours, whatever the app's theme. */
export const CRT_PALETTE = {
  bg: '#050d05',
  screen: '#0a150a',
  green: '#33ff33',
  greenDim: '#1a661a',
  greenDark: '#0d330d',
  amber: '#ffaa00',
  red: '#ff3333',
  redDim: '#661a1a',
  cyan: '#33ffee',
  text: '#bbffbb',
  scanline: 'rgba(0,0,0,0.22)',
  glow: 'rgba(51,255,51,0.06)',
  cell: '#0d1f0d',
  cellHit: '#1a4d1a',
  cellBorder: '#1a3a1a',
  gridBorder: '#2a5a2a',
} as const;

/** How near the layer is to its end, as a colour. */
export function cureColor(progress: number): string {
  if (progress < 0.6) return CRT_PALETTE.green;
  return progress < 0.85 ? CRT_PALETTE.amber : CRT_PALETTE.red;
}
