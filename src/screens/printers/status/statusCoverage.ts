/** Printers whose status is still wanted come first, then those that have a place already. */
export function orderVisibleForCoverage(
  serials: readonly string[],
  isServed: (serial: string) => boolean,
  previous: readonly string[],
): string[] {
  const rank = (serial: string) => (isServed(serial) ? (previous.includes(serial) ? 1 : 2) : 0);
  const ranked = serials.map((serial) => ({ serial, rank: rank(serial) }));
  return [0, 1, 2].flatMap((wanted) => ranked.flatMap((entry) => (entry.rank === wanted ? [entry.serial] : [])));
}

interface CoverageWish {
  /** In the order of their claim. */
  visible: readonly string[];
  /** Printers that are not on the screen because their status is not known. */
  background?: readonly string[];
  previous: readonly string[];
  unreachable?: ReadonlySet<string>;
  cap: number;
}

/**
 * The printers to listen to: rows on the screen, at least one of the background while any of it can be reached, and
 * with the places that are left those that had one.
 */
export function computeDesiredStatusSet({
  visible,
  background = [],
  previous,
  unreachable = new Set(),
  cap,
}: CoverageWish): string[] {
  const chosen = new Set<string>();
  const add = (serials: readonly string[], limit: number) => {
    for (const serial of serials) {
      if (chosen.size >= limit) return;
      if (!unreachable.has(serial)) chosen.add(serial);
    }
  };
  const reserved = cap > 1 && background.some((serial) => !unreachable.has(serial)) ? 1 : 0;
  add(visible, cap - reserved);
  add(background, cap);
  add(previous, cap);
  return [...chosen];
}
