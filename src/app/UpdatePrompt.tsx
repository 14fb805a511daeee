import { useCallback, useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Text, View } from 'react-native';

import { loadUpdates } from '../platform/updates';
import { Icon, VelmarinIcon } from '../ui/Icon';
import { lineLimit } from '../ui/largeFont';
import { DialogButton, DialogButtons } from '../ui/popup/DialogButton';
import { PopupModal } from '../ui/popup/PopupModal';
import { usePopupStyles } from '../ui/popup/popupStyles';
import { useThemeColors } from '../ui/theme/themeStore';

const CHECK_INTERVAL_MS = 3_600_000;
const SNOOZE_MS = 3_600_000;

/** Offers a newer version of the app to the signed-in user, at most once an hour. */
export function UpdatePrompt() {
  const { isVisible, isBusy, updateNow, later } = useUpdateOffer();
  return (
    <PopupModal visible={isVisible} onClose={later}>
      <UpdateCard isBusy={isBusy} onUpdate={updateNow} onLater={later} />
    </PopupModal>
  );
}

function useUpdateOffer() {
  const [isVisible, setIsVisible] = useState(false);
  const [isBusy, setIsBusy] = useState(false);
  const snoozeEnd = useRef(0);
  /** the download that may restart the app; closing the popup takes that leave back */
  const download = useRef<symbol | null>(null);

  const check = useCallback(async () => {
    try {
      const updates = await loadUpdates();
      if (updates.isEnabled && (await updates.isAvailable()) && Date.now() >= snoozeEnd.current) setIsVisible(true);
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
    snoozeEnd.current = Date.now() + SNOOZE_MS;
    setIsBusy(false);
    setIsVisible(false);
  }, []);

  const updateNow = useCallback(async () => {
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

interface UpdateCardProps {
  isBusy: boolean;
  onUpdate: () => void;
  onLater: () => void;
}

function UpdateCard({ isBusy, onUpdate, onLater }: UpdateCardProps) {
  const { t } = useTranslation();
  const colors = useThemeColors();
  const popup = usePopupStyles();
  return (
    <>
      <View style={popup.header}>
        <VelmarinIcon name={Icon.Download} size={24} color={colors.accent} />
        <Text accessibilityRole="header" numberOfLines={lineLimit(2)} style={popup.title}>
          {t('update.title')}
        </Text>
      </View>
      <Text style={popup.message}>{t('update.message')}</Text>
      <DialogButtons>
        <DialogButton label={t('update.updateNow')} loading={isBusy} onPress={onUpdate} testID="update-apply" />
        <DialogButton label={t('update.later')} disabled={isBusy} onPress={onLater} testID="update-later" />
      </DialogButtons>
    </>
  );
}
