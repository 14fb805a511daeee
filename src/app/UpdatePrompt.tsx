/*
 * Asks shortly after mounting, and then once an hour, whether a newer version can be had, and
 * opens a popup when there is one. The hook keeps the state and the component draws it. Accepting
 * downloads the update and then restarts the app, while closing the popup starts the snooze and
 * takes back the leave to restart.
 */
import { useCallback, useEffect, useRef, useState } from 'react';

import { useTranslation } from '../i18n/useTranslation';
import { hasPassed } from '../lib/hasPassed';
import { loadUpdates } from '../platform/updates';
import { Icon } from '../ui/Icon';
import { DialogButton, DialogButtons } from '../ui/popup/DialogButton';
import { PopupModal } from '../ui/popup/PopupModal';
import { useThemeColors } from '../ui/theme/themeStore';

const CHECK_INTERVAL_MS = 3_600_000;
const SNOOZE_MS = 3_600_000;

/** Offers a newer version of the app to the signed-in user, at most once an hour. */
export function UpdatePrompt() {
  const { t } = useTranslation();
  const { accent } = useThemeColors();
  const { isVisible, isBusy, updateNow, later } = useUpdateOffer();
  return (
    <PopupModal
      visible={isVisible}
      title={t('update.title')}
      icon={Icon.Download}
      iconColor={accent}
      message={t('update.message')}
      onClose={later}
    >
      <DialogButtons>
        <DialogButton label={t('update.updateNow')} loading={isBusy} onPress={updateNow} testID="update-apply" />
        <DialogButton label={t('update.later')} disabled={isBusy} onPress={later} testID="update-later" />
      </DialogButtons>
    </PopupModal>
  );
}

function useUpdateOffer() {
  const [isVisible, setIsVisible] = useState(false);
  const [isBusy, setIsBusy] = useState(false);
  // Minus infinity lies further back than any snooze, so it serves as "never closed yet".
  const snoozedAt = useRef(-Infinity);
  /** the download that may restart the app; closing the popup takes that leave back */
  const download = useRef<symbol | null>(null);

  const check = useCallback(async () => {
    try {
      const updates = await loadUpdates();
      // The snooze is read last, after both waits, so a popup closed while this check was under
      // way does not open again.
      if (updates.isEnabled && (await updates.isAvailable()) && hasPassed(SNOOZE_MS, snoozedAt.current)) {
        setIsVisible(true);
      }
    } catch {
      // the next check asks again
    }
  }, []);

  useEffect(() => {
    const first = setTimeout(check, 0);
    const hourly = setInterval(check, CHECK_INTERVAL_MS);
    return () => {
      clearTimeout(first);
      clearInterval(hourly);
      download.current = null;
    };
  }, [check]);

  const later = useCallback(() => {
    download.current = null;
    snoozedAt.current = Date.now();
    setIsBusy(false);
    setIsVisible(false);
  }, []);

  const updateNow = useCallback(async () => {
    // Each press makes its own symbol. If the user closes the popup and presses again, the older
    // download finds another symbol in the ref and neither restarts the app nor ends the busy
    // state.
    const thisDownload = Symbol('download');
    download.current = thisDownload;
    setIsBusy(true);
    try {
      const updates = await loadUpdates();
      await updates.download();
      if (download.current === thisDownload) await updates.restart();
    } catch {
      if (download.current === thisDownload) setIsBusy(false); // the popup stays: the user can try again
    }
  }, []);
  return { isVisible, isBusy, updateNow, later };
}
