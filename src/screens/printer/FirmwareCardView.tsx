import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';

import { formatPercent } from '../../i18n/format';
import type { FirmwareUpdateProgress } from '../../printer/model/normalizedStatus';
import { Icon } from '../../ui/Icon';
import { InlineMessage } from '../../ui/InlineMessage';
import { InlineMessageActions } from '../../ui/InlineMessageActions';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemedStyles } from '../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../ui/theme/tokens';
import { ProgressBar } from '../../ui/ProgressBar';

export interface FirmwareCardViewProps {
  currentVersion: string | null;
  /** What the printer offers to install. */
  availableVersion: string | null;
  isCheckInProgress: boolean;
  updateInProgress: FirmwareUpdateProgress | null;
  /** The printer, or a check, has said that there is nothing newer. */
  isUpToDate: boolean;
  onUpdate?: () => void;
  isUpdatePending: boolean;
  onCheck?: () => void;
  isCheckPending: boolean;
}

export function FirmwareCardView(props: FirmwareCardViewProps) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  const { currentVersion, availableVersion, updateInProgress, onUpdate, isUpdatePending } = props;
  const version = currentVersion ? (
    <Text numberOfLines={1} style={styles.version}>
      {currentVersion}
    </Text>
  ) : null;

  if (availableVersion && !updateInProgress) {
    const update = onUpdate && {
      label: t('printerView.firmwareUpdateNow'),
      onPress: onUpdate,
      disabled: isUpdatePending,
      testID: 'firmware-update-now',
    };
    return (
      <InlineMessage
        type="subtle"
        icon={Icon.Download}
        title={t('printerView.firmwareOutOfDateTitle')}
        message={t('printerView.firmwareOutOfDateBody', { version: availableVersion })}
        trailing={version}
        actions={update && [update]}
        testID="firmware-card"
      />
    );
  }
  return (
    <View style={styles.card} testID="firmware-card">
      <View style={styles.header}>
        <Text accessibilityRole="header" style={styles.title}>
          {t('printerView.firmwareTitle')}
        </Text>
        {version}
      </View>
      <FirmwareStatus {...props} />
    </View>
  );
}

function FirmwareStatus({
  updateInProgress,
  isCheckInProgress,
  isUpToDate,
  onCheck,
  isCheckPending,
}: FirmwareCardViewProps) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  if (updateInProgress) {
    const { targetVersion, progressPct } = updateInProgress;
    return (
      <>
        <View style={styles.header}>
          <Text numberOfLines={1} style={styles.updating}>
            {targetVersion
              ? t('printerView.firmwareUpdatingTo', { version: targetVersion })
              : t('printerView.firmwareUpdating')}
          </Text>
          <Text style={styles.percent}>{formatPercent(progressPct)}</Text>
        </View>
        <ProgressBar progress={progressPct} />
      </>
    );
  }
  if (isCheckInProgress) return <Text style={styles.positive}>{t('printerView.firmwareChecking')}</Text>;
  if (onCheck) {
    const check = {
      label: t('printerView.firmwareCheckNow'),
      onPress: onCheck,
      disabled: isCheckPending,
      testID: 'firmware-check-now',
    };
    return <InlineMessageActions type="subtle" actions={[check]} />;
  }
  return isUpToDate ? <Text style={styles.positive}>{t('printerView.firmwareUpToDate')}</Text> : null;
}

const createStyles = (colors: ThemeColors) => {
  const text = { fontFamily: fontFamily.medium, fontSize: 14 };
  return StyleSheet.create({
    card: {
      gap: 10,
      padding: 16,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: cornerRadius.xl,
      backgroundColor: colors.card,
    },
    header: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 },
    title: { ...text, color: colors.textSecondary, textTransform: 'uppercase' },
    version: { ...text, flexShrink: 1, color: colors.text },
    updating: { ...text, flex: 1, color: colors.text },
    percent: { ...text, color: colors.textSecondary, fontVariant: ['tabular-nums'] },
    positive: { ...text, color: colors.positiveText },
  });
};
