import { isUndeliveredError } from '../../realtime/broker/brokerErrors';
import type { CommandOptions } from '../../realtime/commands/commands';
import { RpcFailureError } from '../../realtime/commands/rpcFailure';
import type { PrinterNatsContextValue } from '../../realtime/commands/usePrinterNatsContext';
import { natsLog } from '../../telemetry/appLog';

export interface JobToStart {
  jobGuid: string;
  queueItemGuid?: string;
}

/**
 * Starts the job's item of the queue, or the job itself when the printer did not start the item. When only the reply
 * was lost the item may be starting: the job is then left alone, so that it is not printed twice.
 */
export async function startJob(
  { startJobFromQueue, startPrint }: Pick<PrinterNatsContextValue, 'startJobFromQueue' | 'startPrint'>,
  { jobGuid, queueItemGuid }: JobToStart,
  options: CommandOptions,
) {
  if (queueItemGuid) {
    try {
      return await startJobFromQueue(queueItemGuid, options);
    } catch (error) {
      const didNotStart = error instanceof RpcFailureError || isUndeliveredError(error);
      if (options.signal?.aborted || !didNotStart) throw error;
      natsLog.warn('startJobFromQueue failed — falling back to startPrint', error);
    }
  }
  return startPrint(jobGuid, options);
}
