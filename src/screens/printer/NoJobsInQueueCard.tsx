/*
 * Tells the user that the print queue is empty, in a fixed and subtle message that takes no props
 * and offers no action.
 */
import { useTranslation } from '../../i18n/useTranslation';
import { Icon } from '../../ui/Icon';
import { InlineMessage } from '../../ui/InlineMessage';

export function NoJobsInQueueCard() {
  const { t } = useTranslation();
  return (
    <InlineMessage
      type="subtle"
      icon={Icon.Queue}
      title={t('printerView.noJobsInQueueTitle')}
      message={t('printerView.noJobsInQueueBody')}
      testID="no-jobs-in-queue-card"
    />
  );
}
