import { useMemo, useState } from 'react';

import { reuseEqual } from '../printer/model/keepIdentity';

/** Gives a list that was made anew with all the rows of the last one in which nothing has changed. */
function createSteadyRows<Row>(keyOf: (row: Row) => string) {
  let last: readonly Row[] = [];
  return (rows: readonly Row[]): readonly Row[] => {
    const known = new Map(last.map((row) => [keyOf(row), row]));
    last = rows.map((row) => reuseEqual(known.get(keyOf(row)), row));
    return last;
  };
}

/** A broadcast then draws only the cards that it changes. */
export function useSteadyRows<Row>(rows: readonly Row[], keyOf: (row: Row) => string): readonly Row[] {
  const [keepRows] = useState(() => createSteadyRows(keyOf));
  return useMemo(() => keepRows(rows), [keepRows, rows]);
}
