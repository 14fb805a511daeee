import { usePrinterModel } from '../../printer/model/PrinterModelProvider';
import { useNatsData } from '../../realtime/broadcasts/useNatsData';

/** "unknown" until the printer has told both its queue and the jobs in it. */
export function usePrintQueueState(): 'unknown' | 'empty' | 'filled' {
  return useNatsData(({ printQueue, jobs }) => {
    if (printQueue?.length === 0) return 'empty';
    return printQueue && jobs ? 'filled' : 'unknown';
  });
}

/** The printer has no print of its own to show, and is about to say whether one comes next. */
export function useIsNextPrintAwaited(): boolean {
  const queue = usePrintQueueState();
  const { activePrint, finishedPrint, status, isRealtimeConnected, isDegraded } = usePrinterModel();
  return queue === 'unknown' && !activePrint && !finishedPrint && status.online && isRealtimeConnected && !isDegraded;
}
