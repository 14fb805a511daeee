import { useTranslation } from '../../i18n/useTranslation';
import type { OfflineCause } from '../../printer/model/printerModelDerivations';
import { Icon } from '../../ui/Icon';
import { InlineMessage } from '../../ui/InlineMessage';

export function PrinterOfflineCard({ cause }: { cause: OfflineCause }) {
  const { t } = useTranslation();
  const isNetwork = cause === 'network';
  return (
    <InlineMessage
      type="error"
      icon={Icon.CloudOffline}
      title={isNetwork ? t('printerView.networkFailureTitle') : t('printerView.offlineTitle')}
      message={isNetwork ? t('printerView.networkFailureBody') : t('printerView.offlineBody')}
      testID="printer-offline-card"
    />
  );
}
