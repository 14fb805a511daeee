/*
 * Draws the firmware card in one of three forms, chosen from its props alone. A running update
 * comes first and shows its progress; otherwise an offered version brings the update button, and
 * without either the card shows the installed version with the check beside it. The forms share
 * one frame, so the card keeps its heading and spacing as it passes from one to the next. It holds
 * no state of its own: a press calls a handler, and the outcome comes back as new props.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { formatPercent } from '../../i18n/format';
import { useTranslation } from '../../i18n/useTranslation';
import type { FirmwareUpdateProgress } from '../../printer/model/normalizedStatus';
import { FramedButton } from '../../ui/FramedButton';
import { ProgressBar } from '../../ui/ProgressBar';
import { SECTION_HEADING } from '../../ui/sectionHeading';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemedStyles } from '../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../ui/theme/tokens';

interface FirmwareCardViewProps {
  currentVersion: string | null;
  /** What the printer offers to install. */
  availableVersion: string | null;
  /** For the app, which then offers little for this printer. */
  isTooOld: boolean;
  isCheckInProgress: boolean;
  updateInProgress: FirmwareUpdateProgress | null;
  /** The printer, or a check, has said that there is nothing newer. */
  isUpToDate: boolean;
  /**
   * Without it the update can't be started from the app, and a text saying where to do so takes
   * the place of the button.
   */
  onUpdate?: () => void;
  isUpdatePending: boolean;
  /**
   * Without it there is no check button, which leaves the room beside the title to the verdict.
   */
  onCheck?: () => void;
  isCheckPending: boolean;
}

/** Never the loudest thing on the page: a print, or what the printer waits for, always comes first. */
export function FirmwareCardView(props: FirmwareCardViewProps) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  const { availableVersion, isTooOld, updateInProgress, onUpdate, isUpdatePending } = props;
  // Used in two places: in place of the update button, and under the warning that the firmware is
  // too old when no version is on offer. In the second case it shares one text with the warning,
  // on a line of its own.
  const where = t('printerView.firmwareUpdateOnPrinter');
  // Has to be asked before the available version, which may still be set while that very version
  // is being installed.
  if (updateInProgress) return <UpdateProgress {...props} update={updateInProgress} />;
  if (availableVersion) {
    return (
      <Card title={t('printerView.firmwareOutOfDateTitle')} version={props.currentVersion}>
        {isTooOld && <Text style={styles.message}>{t('printerView.firmwareTooOld')}</Text>}
        <Text style={styles.message}>{t('printerView.firmwareOutOfDateBody', { version: availableVersion })}</Text>
        {onUpdate ? (
          <FramedButton
            shape="pill"
            label={t('printerView.firmwareUpdateNow')}
            disabled={isUpdatePending}
            onPress={onUpdate}
            testID="firmware-update-now"
          />
        ) : (
          <Text style={styles.message}>{where}</Text>
        )}
      </Card>
    );
  }
  return (
    <Card title={t('printerView.firmwareTitle')} version={props.currentVersion} action={<Check {...props} />}>
      {isTooOld && <Text style={styles.message}>{`${t('printerView.firmwareTooOld')}\n${where}`}</Text>}
    </Card>
  );
}

/**
 * Takes the update as a separate prop that can't be null, since the caller has checked it already.
 * The same label is shown as text and handed to the progress bar.
 */
function UpdateProgress({ currentVersion, update }: FirmwareCardViewProps & { update: FirmwareUpdateProgress }) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  const { targetVersion, progressPct } = update;
  // The version being installed may be unknown, and the label then names none.
  const label = targetVersion
    ? t('printerView.firmwareUpdatingTo', { version: targetVersion })
    : t('printerView.firmwareUpdating');
  return (
    <Card title={t('printerView.firmwareTitle')} version={currentVersion}>
      <View style={styles.progress}>
        <Text style={styles.updating}>{label}</Text>
        <Text style={styles.percent}>{formatPercent(progressPct)}</Text>
      </View>
      <ProgressBar label={label} progress={progressPct} />
    </Card>
  );
}

/**
 * The order decides what is seen: a check under way hides the button, and the button hides the
 * verdict. So "up to date" appears only while no check can be sent, as during the cooldown or with
 * firmware that doesn't take the command. With none of the three, the place stays empty.
 */
function Check({ isCheckInProgress, isUpToDate, onCheck, isCheckPending }: FirmwareCardViewProps) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  if (isCheckInProgress) return <Text style={styles.positive}>{t('printerView.firmwareChecking')}</Text>;
  if (onCheck) {
    return (
      <FramedButton
        shape="pill"
        label={t('printerView.firmwareCheckNow')}
        disabled={isCheckPending}
        onPress={onCheck}
        testID="firmware-check-now"
      />
    );
  }
  return isUpToDate ? <Text style={styles.positive}>{t('printerView.firmwareUpToDate')}</Text> : null;
}

interface CardProps {
  title: string;
  version: string | null;
  /** Beside the title, or below it where there is no room. */
  action?: ReactNode;
  children?: ReactNode;
}

/**
 * Carries the same test ID in each form, so a test finds the card whichever one is shown. A
 * version of null leaves out its line.
 */
function Card({ title, version, action, children }: CardProps) {
  const styles = useThemedStyles(createStyles);
  return (
    <View style={styles.card} testID="firmware-card">
      <View style={styles.header}>
        <View style={styles.texts}>
          <Text {...SECTION_HEADING} style={styles.title}>
            {title}
          </Text>
          {version && <Text style={styles.version}>{version}</Text>}
        </View>
        {action}
      </View>
      {children}
    </View>
  );
}

const createStyles = (colors: ThemeColors) => {
  // Spread first in the styles below, so that what follows can override it, as the message does
  // with its regular font.
  const text = { fontFamily: fontFamily.medium, fontSize: 14 };
  return StyleSheet.create({
    card: {
      gap: 12,
      padding: 16,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: cornerRadius.xl,
    },
    header: {
      // with and without its button
      minHeight: 48,
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: 12,
    },
    texts: { flexShrink: 1, gap: 4 },
    title: { fontFamily: fontFamily.medium, fontSize: 12, color: colors.textSecondary, textTransform: 'uppercase' },
    version: { ...text, color: colors.text },
    message: { ...text, fontFamily: fontFamily.regular, lineHeight: 21, color: colors.text },
    progress: { flexDirection: 'row', alignItems: 'center', gap: 8 },
    updating: { ...text, flex: 1, color: colors.text },
    percent: { ...text, color: colors.textSecondary, fontVariant: ['tabular-nums'] },
    positive: { ...text, color: colors.positiveText },
  });
};
