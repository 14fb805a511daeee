import { useTranslation } from '../../../i18n/useTranslation';
import type { JobDisplay } from '../../../printer/model/normalizedStatus';
import { ActiveControls } from './ActiveControls';
import { PrintInfoCard } from './PrintInfoCard';

interface Props {
  print: Pick<JobDisplay, 'name' | 'quantityMl' | 'totalDurationMs'>;
  /** The printer will take commands for this print. */
  showControls: boolean;
  onJobDetailsPress?: () => void;
}

/** A print whose start is under way. Its controls work once the printer has taken it up. */
export function StartingJobCard({ print, showControls, onJobDetailsPress }: Props) {
  const { t } = useTranslation();
  return (
    <PrintInfoCard
      title={t('printerView.currentPrint')}
      printName={print.name}
      quantityMl={print.quantityMl}
      totalDurationMs={print.totalDurationMs}
      onJobDetailsPress={onJobDetailsPress}
      controls={showControls ? <ActiveControls state="preprint" disabled /> : undefined}
    />
  );
}
