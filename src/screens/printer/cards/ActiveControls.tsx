/*
 * Draws two buttons side by side for a running print: one that pauses or resumes, and one that
 * aborts. It keeps no state: the printer's state picks label, icon and handler of the first
 * button, the pending flags make buttons busy, and presses go to the caller's handlers.
 */
import Play from 'lucide-react-native/icons/play';
import { StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '../../../i18n/useTranslation';
import type { PrinterState } from '../../../printer/model/normalizedStatus';
import { ActionPairButton, ActionPairRow } from '../../../ui/ActionPair';
import { Icon, VelmarinIcon } from '../../../ui/Icon';
import { Spinner } from '../../../ui/Spinner';
import { useThemeColors } from '../../../ui/theme/themeStore';
import { fontFamily } from '../../../ui/theme/tokens';

interface ActiveControlsProps {
  state: PrinterState;
  /**
   * The pending flags make a button busy while `state` still has its old value; each counts for
   * its own button alone.
   */
  abortPending?: boolean;
  pausePending?: boolean;
  resumePending?: boolean;
  /**
   * A handler left out is replaced by one that does nothing; the button is not disabled by that.
   */
  onAbortPress?: () => void;
  onPausePress?: () => void;
  onResumePress?: () => void;
  disabled?: boolean;
}

/** Pause, or resume while the print is paused, and abort. */
export function ActiveControls({
  state,
  abortPending = false,
  pausePending = false,
  resumePending = false,
  onAbortPress = noPress,
  onPausePress = noPress,
  onResumePress = noPress,
  disabled = false,
}: ActiveControlsProps) {
  const { t } = useTranslation();
  const colors = useThemeColors();
  // Makes both buttons busy, so while the printer is pausing the abort button is busy too.
  const isChanging = state === 'pausing' || state === 'aborting';
  const resumeLook = { size: 16, color: colors.positive, fill: colors.positive };
  const abort = t('printerView.abortJob');
  const pause = t('printerView.pauseJob');
  const resume = t('printerView.resumePrint');

  // True only for `paused` itself: a paused print that turns to `aborting` shows the pause label
  // again, but busy. A `pausePending` that is still set once the print has paused does not hold up
  // the resume button. In `preprint` the first button is disabled while abort stays available.
  const isPaused = state === 'paused';
  return (
    <ActionPairRow>
      {/* One button, so that it keeps the focus when the printer has paused or gone on. */}
      <ActionPairButton
        accessibilityLabel={isPaused ? resume : pause}
        busy={isChanging || (isPaused ? resumePending : pausePending)}
        disabled={disabled || state === 'preprint'}
        onPress={isPaused ? onResumePress : onPausePress}
        testID={isPaused ? 'printer-controls-resume' : 'printer-controls-pause'}
      >
        {isPaused ? (
          <>
            <View style={styles.icon}>
              {resumePending ? (
                <Spinner size="small" color={colors.positive} style={styles.spinner} />
              ) : (
                <Play {...resumeLook} />
              )}
            </View>
            <Text style={[styles.label, { color: colors.positive }]}>{resume}</Text>
          </>
        ) : (
          <>
            <VelmarinIcon name={Icon.Pause} size={16} color={colors.text} />
            <Text style={[styles.label, { color: colors.text }]}>{pause}</Text>
          </>
        )}
      </ActionPairButton>
      <ActionPairButton
        accessibilityLabel={abort}
        busy={isChanging || abortPending}
        disabled={disabled}
        onPress={onAbortPress}
        testID="printer-controls-abort"
      >
        <VelmarinIcon name={Icon.Stop} size={16} color={colors.dangerText} />
        <Text style={[styles.label, { color: colors.dangerText }]}>{abort}</Text>
      </ActionPairButton>
    </ActionPairRow>
  );
}

function noPress() {}

/**
 * The fixed box matches the 16 of the play icon, so the label does not shift when the spinner
 * takes the icon's place.
 */
const styles = StyleSheet.create({
  icon: { width: 16, height: 16, alignItems: 'center', justifyContent: 'center' },
  // as small as the icon, so that the label keeps its place
  spinner: { transform: [{ scale: 0.8 }] },
  label: { flexShrink: 1, fontFamily: fontFamily.regular, fontSize: 14, letterSpacing: 0.21, textAlign: 'center' },
});
