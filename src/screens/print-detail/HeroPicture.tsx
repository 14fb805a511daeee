import { Image, type ImageContentFit } from 'expo-image';
import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { MediaDownloadIndicator } from '../../media/MediaDownloadIndicator';
import type { Medium } from '../../media/medium';
import { POINTER_ONLY } from '../../ui/pointerOnly';
import { useThemeColors } from '../../ui/theme/themeStore';
import { Touchable } from '../../ui/Touchable';
import { MediaFailure } from './MediaFailure';

interface HeroPictureProps {
  medium: Medium;
  contentFit: ImageContentFit;
  /** Opens the picture over the whole screen. */
  onPress: () => void;
  /** It is on the screen, or cannot be drawn. */
  onSettled?: (uri: string, isShown: boolean) => void;
  testID: string;
}

/** A still picture, what there is of it so far, or that it did not come. */
export function HeroPicture({ medium, contentFit, onPress, onSettled, testID }: HeroPictureProps) {
  const { accent } = useThemeColors();
  const [brokenUri, setBrokenUri] = useState<string | null>(null);
  const { uri, isLoading, isError, progress, retry } = medium;

  if (isError || (uri !== null && uri === brokenUri)) {
    const startOver = () => {
      setBrokenUri(null);
      retry();
    };
    return <MediaFailure onRetry={startOver} />;
  }
  return (
    <Touchable
      {...POINTER_ONLY} // beside it stands a button that does the same
      aria-hidden={undefined} // how far its load is can be heard
      disabled={uri === null}
      onPress={onPress}
      pressedOpacity={1}
      style={styles.fill}
      testID={testID}
    >
      {uri !== null && (
        <Image
          accessibilityLabel=""
          source={{ uri }}
          contentFit={contentFit}
          onLoad={() => onSettled?.(uri, true)}
          onError={() => {
            setBrokenUri(uri);
            onSettled?.(uri, false);
          }}
          style={StyleSheet.absoluteFill}
        />
      )}
      {isLoading && <MediaDownloadIndicator progress={progress} color={accent} testID="hero-media-loading" />}
    </Touchable>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1, alignItems: 'center', justifyContent: 'center' } });
