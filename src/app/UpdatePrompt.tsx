import { useCallback, useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, Text, View } from 'react-native';

import { loadUpdates } from '../platform/updates';
import { Icon, VelmarinIcon } from '../ui/Icon';
import { PopupModal } from '../ui/popup/PopupModal';
import { usePopupStyles } from '../ui/popup/popupStyles';
import { useThemeColors } from '../ui/theme/themeStore';
import { Touchable } from '../ui/Touchable';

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
        <Text style={popup.title} numberOfLines={2}>
          {t('update.title')}
        </Text>
      </View>
      <Text style={popup.message}>{t('update.message')}</Text>
      <View style={popup.itemsRow}>
        <Touchable
          style={[popup.button, popup.pairLeft]}
          onPress={onUpdate}
          disabled={isBusy}
          aria-label={t('update.updateNow')}
          aria-busy={isBusy}
          testID="update-apply"
        >
          {isBusy ? (
            <ActivityIndicator size="small" color={colors.text} />
          ) : (
            <Text style={popup.buttonText}>{t('update.updateNow')}</Text>
          )}
        </Touchable>
        <Touchable
          style={[popup.button, popup.pairRight]}
          onPress={onLater}
          disabled={isBusy}
          aria-label={t('update.later')}
          testID="update-later"
        >
          <Text style={popup.buttonText}>{t('update.later')}</Text>
        </Touchable>
      </View>
    </>
  );
}
