import { useCallback } from 'react';

import { type ConcurrencyLimit, createConcurrencyLimit } from '../../lib/concurrencyLimit';
import { usePrinterLink } from '../../realtime/commands/usePrinterLink';
import { onSignOutBegin } from '../../session/session';
import { AnalyticsEvent, trackEvent } from '../../telemetry/analytics';
import { natsLog } from '../../telemetry/appLog';
import { useLatest } from '../../ui/useLatest';
import { failWithoutPrinter, reportCommandFailure } from './commandFailure';
import { eachSequentially } from './eachSequentially';
import { sendCommand, type CommandedLink } from './runCommand';

const OPERATION = 'remove-from-queue-bulk';
const BULK = { bulk: true };

interface BulkRemoval {
  queueItemGuids: readonly string[];
  /** Runs just before the request for an item goes out. */
  onSend?: (queueItemGuid: string) => void;
}

interface BulkRemovalResult {
  failed: string[];
  /** Had already left the queue. */
  skipped: string[];
}

/** One bulk removal at a time for each printer. */
const lines = new Map<string, ConcurrencyLimit>();

/**
 * Gives a function that takes several items out of the queue of the printer in view, one after another. It goes on to its
 * end when the user looks at something else meanwhile. Only his sign-out stops it: then it gives undefined.
 */
export function useRemoveJobsFromQueue() {
  const latest = useLatest(usePrinterLink());
  return useCallback((removal: BulkRemoval) => removeJobs(latest.current, removal), [latest]);
}

async function removeJobs(link: CommandedLink | null, removal: BulkRemoval): Promise<BulkRemovalResult | undefined> {
  if (!link) return failWithoutPrinter(OPERATION, BULK);
  const line = lines.get(link.natsSerial) ?? createConcurrencyLimit(1);
  lines.set(link.natsSerial, line);
  const signOut = new AbortController();
  const stopListening = onSignOutBegin(() => signOut.abort());
  const { signal } = signOut;
  try {
    return await line(() => removeInTurn(link, removal, signal), { signal });
  } catch (error) {
    if (signal.aborted) return undefined;
    throw error;
  } finally {
    stopListening();
  }
}

async function removeInTurn(
  link: CommandedLink,
  { queueItemGuids, onSend }: BulkRemoval,
  signal: AbortSignal,
): Promise<BulkRemovalResult> {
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
