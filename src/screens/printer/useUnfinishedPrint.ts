/*
 * Finds out whether the print that has just ended was aborted or failed, and gives its name for
 * display. The printer model says that something ended; the first entry of the print history then
 * gives the result, and its jobGuid leads to the job with the name.
 */
import { useMemo } from 'react';

import { natsPrintResult, normalizeJobDisplayFromNats } from '../../printer/model/normalizeNats';
import { usePrinterModel } from '../../printer/model/PrinterModelProvider';
import { useNatsData } from '../../realtime/broadcasts/useNatsData';

export interface UnfinishedPrint {
  result: 'aborted' | 'failed';
  name: string | undefined;
}

/** The print that has just ended too early. Its printer says "finished" for every end. */
export function useUnfinishedPrint(): UnfinishedPrint | null {
  const { status, source, finishedPrint, isLoadingFinishedPrint } = usePrinterModel();
  // A finished print that is known or still loading rules this out.
  const hasEnded = source === 'nats' && status.state === 'finished' && !finishedPrint && !isLoadingFinishedPrint;
  const print = useNatsData(({ printHistory }) => (hasEnded ? printHistory?.[0] : undefined));
  const job = useNatsData(({ jobs }) => print && jobs?.find(({ guid }) => guid === print.jobGuid));
  return useMemo(() => {
    const result = natsPrintResult(print);
    const isUnfinished = result === 'aborted' || result === 'failed';
    return isUnfinished ? { result, name: normalizeJobDisplayFromNats(job).name } : null;
  }, [print, job]);
}
