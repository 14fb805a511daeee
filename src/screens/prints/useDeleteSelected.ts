import { hasPassed } from '../../lib/hasPassed';
import { useFailureToast } from '../../printer/commands/useFailureToast';
import { useRemoveJobsFromQueue } from '../../printer/commands/useRemoveJobsFromQueue';
import { HOLD_TIMEOUT_MS, removalScope, rowRemoval } from '../../prints/pendingRemovals';

export interface SelectedJob {
  /** Of its row. */
  key: string;
  queueItemGuid: string;
}

/**
 * Gives a function that takes several jobs out of the printer's queue. Their rows go at once, and come back when the
 * printer keeps them. The user may look at something else meanwhile.
 */
export function useDeleteSelected(serial: string) {
  const { tellFailure } = useFailureToast();
  const removeJobs = useRemoveJobsFromQueue();

  return async function deleteSelected(selected: readonly SelectedJob[]): Promise<void> {
    if (selected.length === 0) return;
    const row = rowRemoval(removalScope('queue', serial));
    const waiting = new Map(selected.map(({ key, queueItemGuid }) => [queueItemGuid, key]));
    const keysOf = (guids: readonly string[]) =>
      selected.flatMap(({ key, queueItemGuid }) => (guids.includes(queueItemGuid) ? [key] : []));
    let heldAt = Date.now();
    row.hold(...waiting.values());

    function onSend(guid: string) {
      row.begin(...keysOf([guid]));
      waiting.delete(guid);
      if (!hasPassed(HOLD_TIMEOUT_MS / 2, heldAt)) return;
      // a slow printer takes longer for many jobs than a row stays hidden
      heldAt = Date.now();
      row.hold(...waiting.values());
    }

    const tell = (count: number, error?: unknown) =>
      tellFailure((t) => t('queueSheet.removeJobsFailed', { count }), error);
    try {
      const result = await removeJobs({ queueItemGuids: [...waiting.keys()], onSend });
      if (!result) {
        row.clear(...waiting.values());
        return;
      }
      row.begin(...keysOf(result.skipped));
      row.clear(...keysOf(result.failed));
      if (result.failed.length > 0) tell(result.failed.length);
    } catch {
      const restored = waiting.size;
      row.clear(...waiting.values());
      if (restored > 0) tell(restored);
    }
  };
}
