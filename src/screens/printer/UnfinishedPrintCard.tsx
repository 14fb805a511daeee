/*
 * Shows an error message about the last print when it ended in any way but `finished`, and
 * otherwise draws nothing.
 */
import { useTranslation } from '../../i18n/useTranslation';
import { usePrinterModel } from '../../printer/model/PrinterModelProvider';
import { Icon } from '../../ui/Icon';
import { InlineMessage } from '../../ui/InlineMessage';

/** Its printer says "finished" for every end. */
export function UnfinishedPrintCard() {
  const { t } = useTranslation();
  const { lastPrint } = usePrinterModel();
  if (!lastPrint || lastPrint.outcome === 'finished') return null;
  // Only `error` gets the failed title; each other outcome left here reads as aborted. Without a
  // name the description is omitted.
  const { outcome, name } = lastPrint;
  return (
    <InlineMessage
      type="error"
      icon={Icon.Warning}
      title={outcome === 'error' ? t('jobDetail.bannerFailedTitle') : t('jobDetail.bannerAbortedTitle')}
      message={name && t('jobDetail.bannerDescription', { name })}
      testID="unfinished-print-card"
    />
  );
}
