import { useMemo } from 'react';

import { useLocalPrintVotes } from '../../prints/printVotes';
import { useSteadyRows } from '../../prints/steadyRows';
import { usePrinterModel } from '../../printer/model/PrinterModelProvider';
import { useBroadcastWaitExpired, useIsBeingRead, useNatsPrintHistory } from '../../realtime/broadcasts/useNatsData';
import { type PrinterLink, usePrinterLink } from '../../realtime/commands/usePrinterLink';
import { type TimelapseRow, toTimelapseRows } from './timelapseRows';

export interface Timelapses {
  rows: readonly TimelapseRow[];
  state: 'known' | 'loading' | 'unavailable' | 'failed' | 'unreachable';
  /** Why it failed. */
  cause: 'connectionError' | 'streamsMissing' | null;
}

const NO_ROWS: readonly TimelapseRow[] = [];
const guidOf = ({ guid }: TimelapseRow) => guid;

/** The films of the current printer. */
export function useTimelapses(): Timelapses {
  const { source, serial } = usePrinterModel();
  const link = usePrinterLink();
  const history = useNatsPrintHistory();
  const votes = useLocalPrintVotes();
  const rows = useMemo(() => (history ? toTimelapseRows(history, votes) : NO_ROWS), [history, votes]);
  const cause = troubleOf(link);
  const isBeingRead = useIsBeingRead(link?.isConnected);
  const hasWaited = useBroadcastWaitExpired(!history && !cause && !isBeingRead && source !== 'skyhub', serial);

  const stateWithoutHistory = () => {
    if (source === 'skyhub') return 'unavailable';
    if (cause) return 'failed';
    if (isBeingRead || !hasWaited) return 'loading';
    if (link?.isConnected) return 'failed';
    return link ? 'unreachable' : 'unavailable';
  };
  const state = history ? 'known' : stateWithoutHistory();
  return { rows: useSteadyRows(rows, guidOf), state, cause: state === 'failed' ? cause : null };
}

function troubleOf(link: PrinterLink | null): Timelapses['cause'] {
  if (link?.hasConnectionError) return 'connectionError';
  return link?.hasDegradedFunctionality ? 'streamsMissing' : null;
}
