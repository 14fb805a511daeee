/*
 * Shows the app version and, once pressed, the details of the running update while it looks for a
 * newer one. The two hooks work apart from each other: useRunningUpdate reads what is running when
 * the footer mounts, and useUpdateCheck runs on a press and reports its progress through toasts. A
 * found update is downloaded and the app restarted at once, with no further question. While a
 * check runs the footer is disabled, so a second press cannot start another.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, Text } from 'react-native';

import { formatDateTime } from '../../i18n/format';
import { useTranslation } from '../../i18n/useTranslation';
import { displayVersion } from '../../platform/appVersion';
import { loadUpdates } from '../../platform/updates';
import type { RunningUpdate } from '../../platform/updatesTypes';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemedStyles } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';
import { useToast } from '../../ui/toast/toast';
import { Touchable } from '../../ui/Touchable';

/** The app's version. A press tells more about it, and looks for a newer one. */
export function VersionFooter() {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  const { isChecking, check } = useUpdateCheck();
  const running = useRunningUpdate();
  const [isDetailed, setIsDetailed] = useState(false);
  const version = displayVersion();
  // The empty object makes each detail undefined, so its line drops out. If the press comes before
  // the update is known, the lines appear as soon as it is.
  const details = isDetailed && running ? running : {};

  // Missing values leave something falsy, which the filter removes. Of the update id the first 8
  // characters are shown, so '1a2b3c4d-5e6f' reads '1a2b3c4d'. The finished lines double as React
  // keys and must therefore differ from one another.
  const lines = [
    version && t('profile.appVersion', { version }),
    details.runtimeVersion && t('profile.runtimeVersion', { version: details.runtimeVersion }),
    details.channel && t('profile.channel', { channel: details.channel }),
    details.createdAt && t('profile.built', { date: formatDateTime(details.createdAt) }),
    details.updateId && t('profile.update', { id: details.updateId.slice(0, 8) }),
  ].filter(Boolean);

  return (
    <Touchable
      accessibilityLabel={[...lines, t('profile.checkForUpdate')].join(', ')}
      aria-busy={isChecking}
      disabled={isChecking}
      onPress={() => {
        // Stays on: further presses check again but never hide the details.
        setIsDetailed(true);
        void check();
      }}
      pressedOpacity={0.6}
      style={styles.footer}
      testID="profile-build-info"
    >
      {lines.map((line) => (
        <Text key={line} style={styles.line}>
          {line}
        </Text>
      ))}
    </Touchable>
  );
}

/**
 * Gives null until loading has finished, and also when updates are disabled or loading fails.
 */
function useRunningUpdate(): RunningUpdate | null {
  const [running, setRunning] = useState<RunningUpdate | null>(null);
  useEffect(() => {
    loadUpdates().then(
      (updates) => setRunning(updates.isEnabled ? updates.running : null),
      () => {}, // the version alone says enough
    );
  }, []);
  return running;
}

function useUpdateCheck() {
  const { t } = useTranslation();
  const { showToast } = useToast();
  const [isChecking, setIsChecking] = useState(false);

  // Stops early when updates are disabled or none is available. Errors are left to check, which
  // turns them into a toast.
  async function lookForUpdate() {
    const updates = await loadUpdates();
    if (!updates.isEnabled) {
      showToast({ variant: 'info', message: t('profile.updatesUnavailable') });
      return;
    }
    showToast({ variant: 'info', message: t('profile.checkingForUpdate') });
    if (!(await updates.isAvailable())) {
      showToast({ variant: 'success', message: t('profile.noUpdate') });
      return;
    }
    showToast({ variant: 'info', message: t('profile.updateDownloading') });
    // The restart must wait for the download, or the app would come back without the new update. A
    // failed download throws and so skips the restart.
    await updates.download();
    await updates.restart();
  }

  // Never rejects because of a failed check, so the press handler can drop its promise.
  async function check() {
    setIsChecking(true);
    try {
      await lookForUpdate();
    } catch (error) {
      const report = { area: 'app', op: 'ota-update', cause: 'failed', error };
      showToast({ variant: 'error', message: t('profile.updateCheckFailed'), report });
    } finally {
      // Runs after the early returns and after errors too; without it the footer would stay
      // disabled.
      setIsChecking(false);
    }
  }
  return { isChecking, check };
}

/**
 * The minimum height keeps the footer easy to press even when it has only one short line.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    footer: { alignSelf: 'center', justifyContent: 'center', minHeight: 48, paddingHorizontal: 16, borderRadius: 12 },
    line: {
      color: colors.textMuted,
      fontFamily: fontFamily.regular,
      fontSize: 13,
      lineHeight: 20,
      textAlign: 'center',
    },
  });
