export type GroupCorner = 'topLeft' | 'topRight' | 'bottomLeft' | 'bottomRight';

export const hasRows = (tops: readonly number[]) => tops.some((top) => top !== tops[0]);

/** Which corners of a group a button stands in. `tops` says where each button begins, in their order. */
export function cornersOf(index: number, tops: readonly number[]): ReadonlySet<GroupCorner> {
  const top = tops[index];
  const isFirstRow = top === tops[0];
  const isLastRow = top === tops.at(-1);
  const startsRow = top !== tops[index - 1];
  const endsRow = top !== tops[index + 1];
  const corners = new Set<GroupCorner>();
  if (isFirstRow && startsRow) corners.add('topLeft');
  if (isFirstRow && endsRow) corners.add('topRight');
  if (isLastRow && startsRow) corners.add('bottomLeft');
  if (isLastRow && endsRow) corners.add('bottomRight');
  return corners;
}
