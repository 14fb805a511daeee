import { memo } from 'react';

import { useStartBlockDisplay } from '../../printer/useStartBlockDisplay';
import { PrintCard, type PrintCardAction } from '../../prints/PrintCard';
import type { PrintCardRow, PrintTarget } from '../../prints/printCardRow';
import type { PrintCardSelection } from '../../prints/SelectionGutter';
import { useThemeColors } from '../../ui/theme/themeStore';
import { type PrintActionsOptions, usePrintActions } from './usePrintActions';

interface JobCardProps extends PrintActionsOptions {
  onOpenDetails: (target: PrintTarget) => void;
}

interface QueueJobCardProps extends JobCardProps, Pick<PrintCardSelection, 'editing' | 'selected'> {
  onToggle: (row: PrintCardRow) => void;
}

/** A job that waits for its turn. */
export const QueueJobCard = memo(function QueueJobCard({ editing, selected, onToggle, ...card }: QueueJobCardProps) {
  const { row } = card;
  const { start, duplicate, favorite, remove } = usePrintActions(card);
  return (
    <PrintCard
      {...displayOf(card)}
      {...useStartStatus(row)}
      orderNumber={row.position}
      actions={[...(row.jobGuid ? [start, duplicate, favorite] : []), ...(row.queueItemGuid ? [remove] : [])]}
      selection={{ editing, selected, disabled: !row.queueItemGuid, onToggle: () => onToggle(row) }}
      testID="queue-job-item"
    />
  );
});

/** A print that has ended. One that only the service remembers cannot be printed again from here. */
export const HistoryJobCard = memo(function HistoryJobCard(card: JobCardProps) {
  const { row } = card;
  const { reprint, addToQueue, favorite, deletePrint } = usePrintActions(card);
  const actions: PrintCardAction[] = row.jobGuid ? [reprint, addToQueue, favorite] : [];
  return (
    <PrintCard
      {...displayOf(card)}
      result={row.result}
      actions={row.jobGuid && row.printGuid ? [...actions, deletePrint] : actions}
      testID="print-history-card"
    />
  );
});

/** A job that the user likes to print again. */
export const FavoriteJobCard = memo(function FavoriteJobCard(card: JobCardProps) {
  const { row } = card;
  const { start, addToQueue, favorite } = usePrintActions(card);
  return (
    <PrintCard
      {...displayOf(card)}
      {...useStartStatus(row)}
      actions={row.jobGuid ? [start, addToQueue, favorite] : []}
      testID="favorite-job-item"
    />
  );
});

function displayOf({ row, onOpenDetails }: JobCardProps) {
  const { jobGuid, queueItemGuid } = row;
  const target: PrintTarget | null | undefined =
    row.navTarget === undefined && jobGuid
      ? { source: 'nats', jobGuid, ...(queueItemGuid && { queueItemGuid }) }
      : row.navTarget;
  return {
    name: row.name,
    thumbnailUri: row.thumbnailUri,
    thumbnailReference: row.thumbnailReference,
    postPrintPhotoUri: row.postPrintPhotoUri,
    postPrintPhotoReference: row.postPrintPhotoReference,
    materialName: row.materialName,
    volumeMl: row.volumeMl,
    estimatedMs: row.estimatedMs,
    groupId: row.key,
    onJobDetails: target ? () => onOpenDetails(target) : undefined,
  };
}

/** Why the job cannot start, or what the user should know before. */
function useStartStatus({ startBlock }: PrintCardRow) {
  const { warningText } = useThemeColors();
  const blockOf = useStartBlockDisplay();
  const block = startBlock && blockOf(startBlock);
  return block ? { statusText: block.message, statusDotColor: warningText } : {};
}
