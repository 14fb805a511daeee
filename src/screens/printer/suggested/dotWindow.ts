export const MAX_DOTS = 5;
const EDGE_DOT_OPACITY = 0.35;

interface DotWindow {
  start: number;
  end: number;
}

/** The dots that are seen, with the current one in their middle where that is possible. */
export function dotWindow(count: number, index: number, size = MAX_DOTS): DotWindow {
  if (count <= size) return { start: 0, end: Math.max(0, count - 1) };
  const start = Math.max(0, Math.min(index - Math.floor(size / 2), count - size));
  return { start, end: start + size - 1 };
}

/** A dot at the edge is fainter where more lie beyond it. */
export function dotOpacity(dot: number, count: number, { start, end }: DotWindow): number {
  if (dot < start || dot > end) return 0;
  const hasMoreBeyond = (dot === start && start > 0) || (dot === end && end < count - 1);
  return hasMoreBeyond ? EDGE_DOT_OPACITY : 1;
}
