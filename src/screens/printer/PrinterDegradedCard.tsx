/*
 * Tells the user in a fixed notification that the printer is in a degraded state; whoever renders
 * it decides when that applies.
 */
import { useTranslation } from '../../i18n/useTranslation';
import { Icon } from '../../ui/Icon';
import { InlineMessage } from '../../ui/InlineMessage';

export function PrinterDegradedCard() {
  const { t } = useTranslation();
  return (
    <InlineMessage
      type="notification"
      icon={Icon.ExclamationOctagon}
      title={t('printerView.degradedTitle')}
      message={t('printerView.degradedBody')}
      testID="printer-degraded-card"
    />
  );
}
