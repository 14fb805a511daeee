import { useCallback, useState } from 'react';

import { createConcurrencyLimit } from '../../lib/concurrencyLimit';
import { usePrinterLink } from '../../realtime/commands/usePrinterLink';
import { AnalyticsEvent, trackEvent } from '../../telemetry/analytics';
import { natsLog } from '../../telemetry/appLog';
import { useLatest } from '../../ui/useLatest';
import { failWithoutPrinter, reportCommandFailure } from './commandFailure';
import { eachSequentially } from './eachSequentially';
import { sendCommand, type CommandedLink } from './runCommand';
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
  const latest = useLatest(usePrinterLink());
  const screen = useUnmountSignal();
  const [limit] = useState(() => createConcurrencyLimit(1));

  return useCallback(
    async (removal: BulkRemoval): Promise<BulkRemovalResult | undefined> => {
      const link = latest.current;
      const signal = screen.current;
      try {
        return await limit(async () => removeJobs(link, removal, signal), { signal });
      } catch (error) {
        if (signal.aborted) return undefined;
        throw error;
      }
    },
    [latest, screen, limit],
  );
}

async function removeJobs(
  link: CommandedLink | null,
  { queueItemGuids, onSend }: BulkRemoval,
  signal: AbortSignal,
): Promise<BulkRemovalResult> {
  if (!link) return failWithoutPrinter(OPERATION, BULK);
  const { natsSerial, dataStore } = link;
  const skipped: string[] = [];
  const isGone = (guid: string) => {
    const queue = dataStore.getState().printQueue;
    return queue !== null && !queue.some(({ queueItemGuid }) => queueItemGuid === guid);
  };

  const remove = async (guid: string) => {
    if (isGone(guid)) {
      skipped.push(guid);
      return;
    }
    onSend?.(guid);
    try {
      const done = await sendCommand('remove-from-queue', link, guid, { signal });
      if (done === 'alreadySo') skipped.push(guid);
      else trackEvent(AnalyticsEvent.QueueRemoveJob, { ...BULK, serial: natsSerial });
    } catch (error) {
      natsLog.warn('RPC call failed', error);
      if (!signal.aborted) reportCommandFailure(OPERATION, error, natsSerial, BULK);
      throw error;
    }
  };
  const { failed } = await eachSequentially(queueItemGuids, remove, signal);
  return { failed, skipped };
}
