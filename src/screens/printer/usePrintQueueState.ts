import { useNatsData } from '../../realtime/useNatsData';

/** "unknown" until the printer has told both its queue and the jobs in it. */
export function usePrintQueueState(): 'unknown' | 'empty' | 'filled' {
  return useNatsData(({ printQueue, jobs }) => {
    if (printQueue?.length === 0) return 'empty';
    return printQueue && jobs ? 'filled' : 'unknown';
  });
}
