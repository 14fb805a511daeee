/*
 * Lays out one suggested print in a `PrintInfoCard` and adds a start button on request. It keeps
 * no state: what is pending or disabled, and what a press does, comes from the parent.
 */
import type { NormalizedSuggestedPrint } from '../../../printer/model/normalizedStatus';
import { StartJobButton } from '../../../printer/StartJobButton';
import { PrintInfoCard } from '../cards/PrintInfoCard';

interface SuggestedJobCardProps {
  print: NormalizedSuggestedPrint;
  /**
   * When false no button is built at all, so `startPending`, `startDisabled` and `onStart` have no
   * effect.
   */
  showStart: boolean;
  startPending?: boolean;
  startDisabled?: boolean;
  onStart?: () => void;
  onDetails?: () => void;
}

/** A job that could be printed now. */
export function SuggestedJobCard({
  print,
  showStart,
  startPending,
  startDisabled,
  onStart,
  onDetails,
}: SuggestedJobCardProps) {
  return (
    <PrintInfoCard
      title="--"
      printName={print.name}
      quantityMl={print.quantityMl}
      totalDurationMs={print.totalDurationMs}
      onJobDetailsPress={onDetails}
      controls={
        showStart ? (
          <StartJobButton
            pending={startPending}
            disabled={startDisabled}
            onPress={onStart}
            testID="suggested-job-start"
          />
        ) : undefined
      }
    />
  );
}
