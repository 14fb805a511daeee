/*
 * Shows a card with one of two titles: the camera is barred, or it may be used and gives no
 * picture. Below the title a row can lead to the system's settings.
 */
import { StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import { openSystemSettings } from '../../platform/systemSettings';
import { Icon, VelmarinIcon } from '../../ui/Icon';
import { usePopupStyles } from '../../ui/popup/popupStyles';
import { useThemeColors } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';
import { Touchable } from '../../ui/Touchable';

interface CameraOffCardProps {
  /** The camera may be used, and yet gives no picture. */
  isBroken: boolean;
}

/** Stands where the camera's picture would be, and leads to the permission where the system has a way to it. */
export function CameraOffCard({ isBroken }: CameraOffCardProps) {
  const { t } = useTranslation();
  const popup = usePopupStyles();
  const { icon, text } = useThemeColors();
  // The row needs both conditions: openSystemSettings has to exist on this platform, and the
  // camera must not be broken, since with the permission already given the settings would have
  // nothing to change.
  return (
    <View style={[popup.card, styles.card]} testID="pairing-camera-off">
      <View style={popup.header}>
        <Text style={popup.title}>{t(isBroken ? 'qrPairing.cameraWithoutPicture' : 'qrPairing.cameraAccessOff')}</Text>
      </View>
      {openSystemSettings && !isBroken && (
        <View style={popup.items}>
          <Touchable
            accessibilityLabel={t('qrPairing.openSettings')}
            onPress={openSystemSettings}
            style={styles.row}
            testID="pairing-open-settings"
          >
            <VelmarinIcon name={Icon.Settings} size={18} color={icon} />
            <Text style={[styles.label, { color: text }]}>{t('qrPairing.openSettings')}</Text>
            <VelmarinIcon name={Icon.ChevronRight} size={18} color={icon} />
          </Touchable>
        </View>
      )}
    </View>
  );
}

/**
 * The label takes all free width, which keeps the chevron at the far end of the row. The card
 * stops growing at 480 and is centred on wider screens.
 */
const styles = StyleSheet.create({
  card: { maxWidth: 480, alignSelf: 'center' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 48, paddingHorizontal: 12 },
  label: { flex: 1, fontFamily: fontFamily.regular, fontSize: 16, lineHeight: 24 },
});
