import { useTranslation } from 'react-i18next';

import { Icon } from '../../ui/Icon';
import { InlineMessage } from '../../ui/InlineMessage';
import { useUnfinishedPrint } from './useUnfinishedPrint';

export function UnfinishedPrintCard() {
  const { t } = useTranslation();
  const print = useUnfinishedPrint();
  if (!print) return null;
  const { result, name } = print;
  const isFailed = result === 'failed';
  return (
    <InlineMessage
      type={isFailed ? 'error' : 'notification'}
      icon={Icon.Warning}
      title={isFailed ? t('jobDetail.bannerFailedTitle') : t('jobDetail.bannerAbortedTitle')}
      message={name && t('jobDetail.bannerDescription', { name })}
      testID="unfinished-print-card"
    />
  );
}
