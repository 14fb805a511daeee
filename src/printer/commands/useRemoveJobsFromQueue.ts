import { useCallback, useState } from 'react';

import { createConcurrencyLimit } from '../../lib/concurrencyLimit';
import type { NatsDataStore } from '../../realtime/broadcasts/dataStore';
import { useNatsDataStore } from '../../realtime/PrinterNatsProvider';
import { usePrinterNatsContext, type PrinterNatsContextValue } from '../../realtime/commands/usePrinterNatsContext';
import { AnalyticsEvent, trackEvent } from '../../telemetry/analytics';
import { natsLog } from '../../telemetry/appLog';
import { useLatest } from '../../ui/useLatest';
import { failWithoutPrinter, reportCommandFailure } from './commandFailure';
import { eachSequentially } from './eachSequentially';
import { useUnmountSignal } from './useUnmountSignal';

const OPERATION = 'remove-from-queue-bulk';
const BULK = { bulk: true };

export interface BulkRemoval {
  queueItemGuids: readonly string[];
  /** Runs just before the request for an item goes out. */
  onSend?: (queueItemGuid: string) => void;
}

export interface BulkRemovalResult {
  failed: string[];
  /** Had already left the queue. */
  skipped: string[];
}

/** Gives a function that takes several items out of the printer's queue, one after another. */
export function useRemoveJobsFromQueue() {
  const latest = useLatest({ printer: usePrinterNatsContext(), store: useNatsDataStore() });
  const screen = useUnmountSignal();
  const [limit] = useState(() => createConcurrencyLimit(1));

  return useCallback(
    async (removal: BulkRemoval): Promise<BulkRemovalResult | undefined> => {
      const { printer, store } = latest.current;
      const signal = screen.current;
      try {
        return await limit(async () => removeJobs(printer, store, removal, signal), { signal });
      } catch (error) {
        if (signal.aborted) return undefined;
        throw error;
      }
    },
    [latest, screen, limit],
  );
}

async function removeJobs(
  printer: PrinterNatsContextValue | null,
  store: NatsDataStore,
  { queueItemGuids, onSend }: BulkRemoval,
  signal: AbortSignal,
): Promise<BulkRemovalResult> {
  if (!printer) return failWithoutPrinter(OPERATION, BULK);
  const { natsSerial } = printer;
  const skipped: string[] = [];
  const isGone = (guid: string) => {
    const queue = store.getState().printQueue;
    return queue !== null && !queue.some(({ queueItemGuid }) => queueItemGuid === guid);
  };

  const remove = async (guid: string) => {
    if (isGone(guid)) {
      skipped.push(guid);
      return;
    }
    onSend?.(guid);
    try {
      await printer.removeJobFromQueue(guid, { signal });
      trackEvent(AnalyticsEvent.QueueRemoveJob, { ...BULK, serial: natsSerial });
    } catch (error) {
      natsLog.warn('RPC call failed', error);
      if (!signal.aborted && isGone(guid)) {
        skipped.push(guid);
        return;
      }
      if (!signal.aborted) reportCommandFailure(OPERATION, error, natsSerial, BULK);
      throw error;
    }
  };
  const { failed } = await eachSequentially(queueItemGuids, remove, signal);
  return { failed, skipped };
}
