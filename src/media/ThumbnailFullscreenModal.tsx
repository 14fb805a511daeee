import { useTranslation } from 'react-i18next';
import { Pressable, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { Icon, VelmarinIcon } from '../ui/Icon';
import { POINTER_ONLY } from '../ui/pointerOnly';
import { ModalWindow } from '../ui/popup/ModalWindow';
import { Touchable } from '../ui/Touchable';
import { CachedImage } from './CachedImage';
import { ZoomableMedia } from './ZoomableMedia';

const FOREGROUND = '#FEFDF9'; // on a backdrop that is dark in every theme

export interface ThumbnailFullscreenModalProps {
  /** A remote address or a file on the device. */
  uri: string | null;
  visible: boolean;
  /** Asks the owner to hide the viewer. */
  onClose: () => void;
}

/** Shows one picture over the whole screen. */
export function ThumbnailFullscreenModal({ uri, visible, onClose }: ThumbnailFullscreenModalProps) {
  const { t } = useTranslation();
  const { top } = useSafeAreaInsets();
  return (
    <ModalWindow
      visible={visible}
      label={t('printerView.platformCheckZoom')}
      onRequestClose={onClose}
      style={styles.window}
    >
      <Pressable
        // the close button serves those who cannot see the backdrop
        {...POINTER_ONLY}
        style={StyleSheet.absoluteFill}
        onPress={onClose}
        testID="fullscreen-backdrop"
      />
      {uri !== null && (
        <View style={StyleSheet.absoluteFill}>
          <ZoomableMedia onSingleTap={onClose}>
            <CachedImage
              source={uri}
              contentFit="contain"
              loader
              loaderColor={FOREGROUND}
              style={StyleSheet.absoluteFill}
              testID="fullscreen-image"
            />
          </ZoomableMedia>
        </View>
      )}
      <Touchable
        accessibilityLabel={t('printerView.closeFullscreen')}
        onPress={onClose}
        pressedOpacity={0.8}
        style={[styles.close, { top: top + 12 }]}
        testID="fullscreen-close"
      >
        <VelmarinIcon name={Icon.Close} size={20} color={FOREGROUND} />
      </Touchable>
    </ModalWindow>
  );
}

const styles = StyleSheet.create({
  window: { backgroundColor: 'rgba(0,0,0,0.92)' },
  close: {
    position: 'absolute',
    right: 16,
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.5)',
  },
});
