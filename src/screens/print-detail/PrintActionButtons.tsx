import { Text } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import { ActionPairButton, ActionPairRow } from '../../ui/ActionPair';
import { Icon, type IconGlyph, VelmarinIcon } from '../../ui/Icon';
import { useThemeColors } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';

interface PrintActionButtonsProps {
  onAddToQueue?: () => void;
  onDelete?: () => void;
  /** What goes: a job that waits in the queue, or a past print. */
  deleteTarget?: 'job' | 'print';
  /** One of them is on its way to the printer. */
  pending?: boolean;
}

/** What can be done with a print that is over, or with a job that waits. */
export function PrintActionButtons({
  onAddToQueue,
  onDelete,
  deleteTarget = 'job',
  pending = false,
}: PrintActionButtonsProps) {
  const { t } = useTranslation();
  const { text, dangerText } = useThemeColors();
  const deleteLabel = deleteTarget === 'print' ? t('queueSheet.deletePrint') : t('jobDetail.deleteJob');
  return (
    <ActionPairRow>
      {onAddToQueue && (
        <ActionPairButton
          accessibilityLabel={t('jobDetail.addToQueue')}
          disabled={pending}
          onPress={onAddToQueue}
          testID="print-add-to-queue"
        >
          <Face icon={Icon.Queue} label={t('jobDetail.addToQueue')} color={text} />
        </ActionPairButton>
      )}
      {onDelete && (
        <ActionPairButton
          accessibilityLabel={deleteLabel}
          disabled={pending}
          onPress={onDelete}
          testID="print-delete-job"
        >
          <Face icon={Icon.Delete} label={deleteLabel} color={dangerText} />
        </ActionPairButton>
      )}
    </ActionPairRow>
  );
}

function Face({ icon, label, color }: { icon: IconGlyph; label: string; color: string }) {
  return (
    <>
      <VelmarinIcon name={icon} size={16} color={color} />
      <Text style={{ flexShrink: 1, color, fontFamily: fontFamily.medium, fontSize: 14, lineHeight: 18 }}>{label}</Text>
    </>
  );
}
