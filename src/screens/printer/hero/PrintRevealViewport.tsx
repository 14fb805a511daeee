import { Image } from 'expo-image';
import { useState } from 'react';
import { type ImageSourcePropType, StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '../../../i18n/useTranslation';
import { cacheIdentity } from '../../../media/cacheIdentity';
import { CachedImage } from '../../../media/CachedImage';
import { useStagedMedia } from '../../../media/useRemoteMedium';
import { Icon, VelmarinIcon } from '../../../ui/Icon';
import { POINTER_ONLY } from '../../../ui/pointerOnly';
import { useThemeColors } from '../../../ui/theme/themeStore';
import { fontFamily } from '../../../ui/theme/tokens';
import { Touchable } from '../../../ui/Touchable';
import { HeroConnectingLoader } from './HeroConnectingLoader';
import type { HeroPicture } from './useHeroPicture';

const OFFLINE_ILLUSTRATIONS = {
  light: require('../../../../assets/brand/BrandMarkIso-Light.png') as number,
  dark: require('../../../../assets/brand/BrandMarkIso-Dark.png') as number,
} as const;

interface PrintRevealViewportProps {
  picture: HeroPicture;
  /** Stands in for a print that has no picture, or for no print at all. */
  standIn: ImageSourcePropType | null;
  isOffline: boolean;
  /** Tells the shown picture's width by its height. */
  onAspect: (aspect: number) => void;
  onPress?: () => void;
}

export function PrintRevealViewport({ picture, standIn, isOffline, onAspect, onPress }: PrintRevealViewportProps) {
  const { scheme } = useThemeColors();
  return (
    <Touchable
      {...POINTER_ONLY} // beside it stands a button that does the same
      aria-hidden={undefined}
      disabled={!onPress}
      onPress={onPress}
      pressedOpacity={0.9}
      style={styles.box}
      testID="hero-picture"
    >
      {isOffline ? (
        <Image
          accessibilityLabel=""
          source={OFFLINE_ILLUSTRATIONS[scheme]}
          contentFit="contain"
          style={StyleSheet.absoluteFill}
        />
      ) : (
        <Picture picture={picture} standIn={standIn} onAspect={onAspect} />
      )}
    </Touchable>
  );
}

function Picture({ picture, standIn, onAspect }: Pick<PrintRevealViewportProps, 'picture' | 'standIn' | 'onAspect'>) {
  const [broken, setBroken] = useState<{ uri: string | null; storedUri: string | null } | null>(null);
  const { state, uri } = picture;
  const standInUri = state === 'ready' && picture.standInUri;
  // what was only out of reach is stored as soon as the network is back, and is not broken then
  const { uri: storedUri } = useStagedMedia(standInUri ? uri : null);
  const brokenUri = broken?.storedUri === storedUri ? broken.uri : null;
  // each report of the printer signs the address anew
  if (standInUri && brokenUri && cacheIdentity(brokenUri) === cacheIdentity(uri)) {
    return <Picture picture={{ state, uri: standInUri, takenAt: null }} standIn={standIn} onAspect={onAspect} />;
  }
  if (state === 'none') {
    return (
      standIn && <Image accessibilityLabel="" source={standIn} contentFit="contain" style={StyleSheet.absoluteFill} />
    );
  }
  return (
    <>
      {state !== 'failed' && (
        <CachedImage
          source={uri}
          contentFit="contain"
          loader={<HeroConnectingLoader size={96} />}
          pending={state === 'pending'}
          onLoad={({ source }) => {
            setBroken(null);
            if (source.width > 0 && source.height > 0) onAspect(source.width / source.height);
          }}
          onError={() => setBroken({ uri, storedUri })}
          style={StyleSheet.absoluteFill}
        />
      )}
      {(state === 'failed' || (uri !== null && uri === brokenUri)) && <FailureNote />}
    </>
  );
}

function FailureNote() {
  const { t } = useTranslation();
  const { textSecondary, textMuted } = useThemeColors();
  return (
    <View style={styles.note} testID="hero-picture-failed">
      <VelmarinIcon name={Icon.Cube3d} size={32} color={textMuted} />
      <Text style={[styles.noteText, { color: textSecondary }]}>{t('jobDetail.downloadFailed')}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  // less than the card leaves it, so that the card keeps its height when the times above take two lines
  box: { flexGrow: 1, minHeight: 160, overflow: 'hidden' },
  note: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', gap: 8 },
  noteText: { fontFamily: fontFamily.medium, fontSize: 14 },
});
