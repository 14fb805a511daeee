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
  /** In the order in which they take turns. */
  unreachable?: ReadonlySet<string>;
  /** Somebody who may be reached has not been heard yet. */
  isAnyWaiting?: boolean;
  cap: number;
}

/**
 * The printers to listen to: rows on the screen, at least one of the background while any of it can be reached, at least
 * one that could not be reached while nobody else is waiting, and with the places that are left those that had one.
 */
export function computeDesiredStatusSet({
  visible,
  background = [],
  previous,
  unreachable = new Set(),
  isAnyWaiting = false,
  cap,
}: CoverageWish): string[] {
  const chosen = new Set<string>();
  const add = (serials: readonly string[], limit: number) => {
    for (const serial of serials) if (chosen.size < limit) chosen.add(serial);
  };
  const reachable = (serials: readonly string[]) => serials.filter((serial) => !unreachable.has(serial));
  const wanted = new Set([...visible, ...background]);
  const lost = [...unreachable].filter((serial) => wanted.has(serial));
  const forBackground = cap > 1 && reachable(background).length > 0 ? 1 : 0;
  const forLost = cap > 1 + forBackground && lost.length > 0 && !isAnyWaiting ? 1 : 0;
  add(reachable(visible), cap - forBackground - forLost);
  add(reachable(background), cap - forLost);
  add(lost, cap);
  add(reachable(previous), cap);
  return [...chosen];
}
