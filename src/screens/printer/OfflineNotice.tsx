import { use } from 'react';

import { useTranslation } from '../../i18n/useTranslation';
import { usePrinterModel } from '../../printer/model/PrinterModelProvider';
import { useTellsOfOutage } from '../../realtime/broker/RealtimeOutageToast';
import { Icon } from '../../ui/Icon';
import { InlineMessage } from '../../ui/InlineMessage';
import { IsSeen } from '../../ui/IsSeen';
import { PrinterDegradedCard } from './PrinterDegradedCard';
import { PrinterOfflineCard } from './PrinterOfflineCard';

/** Why little or nothing is known of the printer. */
export function OfflineNotice() {
  const { t } = useTranslation();
  const { offlineCause, isDegraded, isInitialLoading } = usePrinterModel();
  const isSeen = use(IsSeen);
  useTellsOfOutage(isSeen && !isDegraded && !isInitialLoading && offlineCause === 'connection');
  if (isDegraded) return <PrinterDegradedCard />;
  if (!offlineCause || isInitialLoading) return null;
  if (offlineCause !== 'connection') return <PrinterOfflineCard cause={offlineCause} />;
  // The way to the printer is cut, on the phone's side or the cloud's: it may be printing as if nothing had happened.
  return (
    <InlineMessage
      type="notification"
      icon={Icon.CloudOffline}
      title={t('printerView.noConnection')}
      message={t('toasts.realtimeUnavailable')}
      testID="realtime-outage-card"
    />
  );
}
