import { exportDebugLogs } from '../../telemetry/debugLogExport';
import { useToast } from '../../ui/toast/toast';

/** Offers the debug log to other apps; `failureMessage` tells the user that it did not work. */
export function useExportDebugLogs(failureMessage: string): () => Promise<void> {
  const { showToast } = useToast();
  return async () => {
    try {
      await exportDebugLogs();
    } catch (error) {
      const report = { area: 'app', op: 'export-debug-logs', cause: 'failed', error };
      showToast({ variant: 'error', message: failureMessage, report });
    }
  };
}
