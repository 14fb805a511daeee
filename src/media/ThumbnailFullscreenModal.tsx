import { Pressable, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useTranslation } from '../i18n/useTranslation';
import { Icon, VelmarinIcon } from '../ui/Icon';
import { POINTER_ONLY } from '../ui/pointerOnly';
import { ModalWindow } from '../ui/popup/ModalWindow';
import { Touchable } from '../ui/Touchable';
import { CachedImage } from './CachedImage';
import { FullscreenFilm } from './FullscreenFilm';
import { MediaDownloadIndicator } from './MediaDownloadIndicator';
import { type FilmMedium, useSteadySource } from './medium';
import { ZoomableMedia } from './ZoomableMedia';

const FOREGROUND = '#FEFDF9'; // on a backdrop that is dark in every theme

interface ThumbnailFullscreenModalProps {
  /** A remote address or a file on the device. */
  uri: string | null;
  /** Is shown in place of the picture, as soon as it can play. */
  film?: FilmMedium;
  visible: boolean;
  /** Asks the owner to hide the viewer. */
  onClose: () => void;
}

/** Shows one picture or film over the whole screen. */
export function ThumbnailFullscreenModal({ uri, film, visible, onClose }: ThumbnailFullscreenModalProps) {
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
      {film ? (
        <ViewedFilm film={film} still={uri} onClose={onClose} />
      ) : (
        uri !== null && <ViewedPicture uri={uri} onClose={onClose} />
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

function ViewedPicture({ uri, onClose }: { uri: string; onClose: () => void }) {
  return (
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
  );
}

interface ViewedFilmProps {
  film: FilmMedium;
  /** Stands until the film is there. */
  still: string | null;
  onClose: () => void;
}

function ViewedFilm({ film, still, onClose }: ViewedFilmProps) {
  const uri = useSteadySource(film, true);
  if (uri !== null) {
    return (
      <View style={StyleSheet.absoluteFill}>
        <ZoomableMedia>
          {/* the page below says that it does not come, and asks for it again */}
          <FullscreenFilm uri={uri} received={film.progress?.received ?? 0} onSilence={onClose} />
        </ZoomableMedia>
      </View>
    );
  }
  return (
    <>
      {still !== null && <ViewedPicture uri={still} onClose={onClose} />}
      {film.isLoading && (
        <View pointerEvents="none" style={[StyleSheet.absoluteFill, styles.centre]}>
          <MediaDownloadIndicator
            progress={film.progress}
            color={FOREGROUND}
            labelColor={FOREGROUND}
            showBytes
            testID="fullscreen-media-loading"
          />
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  centre: { alignItems: 'center', justifyContent: 'center' },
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
