import { useMemo, useState } from 'react';

import { reuseEqual } from '../printer/model/keepIdentity';

/** Gives a list that was made anew with all the rows of the last one in which nothing has changed. */
export function createSteadyRows<Row extends { key: string }>() {
  let last: readonly Row[] = [];
  return (rows: readonly Row[]): readonly Row[] => {
    const known = new Map(last.map((row) => [row.key, row]));
    last = rows.map((row) => reuseEqual(known.get(row.key), row));
    return last;
  };
}

/** A broadcast then draws only the cards that it changes. */
export function useSteadyRows<Row extends { key: string }>(rows: readonly Row[]): readonly Row[] {
  const [keepRows] = useState(() => createSteadyRows<Row>());
  return useMemo(() => keepRows(rows), [keepRows, rows]);
}
