import { Image, type ImageProps, type ImageSource } from 'expo-image';
import { useState, type ReactElement } from 'react';
import { StyleSheet, View, type LayoutChangeEvent } from 'react-native';

import { isRemoteUrl } from './cacheIdentity';
import { MediaDownloadIndicator } from './MediaDownloadIndicator';
import { useMediaDownloadProgress } from './useMediaDownload';
import { useStagedMedia } from './useRemoteMedium';

const MIN_INDICATOR = 16;
const MAX_INDICATOR = 64;

interface CachedImageProps extends ImageProps {
  /** Lies over the picture until it shows: true for the download indicator, or an element. */
  loader?: true | ReactElement;
  loaderColor?: string;
  /** Keeps the loader although the picture is there. */
  pending?: boolean;
}

/**
 * Shows any picture; a remote one from the device's copy, which is made first. Without a label of its own it is
 * decorative: texts beside it say what there is to know.
 */
export function CachedImage({ source, loader, loaderColor, pending = false, ...props }: CachedImageProps) {
  const imageProps = { accessibilityLabel: '', ...props };
  const uri = uriOf(source);
  const remoteUrl = uri !== null && isRemoteUrl(uri) ? uri : null;
  const { media, uri: localUri, hasFailed, isSilent } = useStagedMedia(remoteUrl);
  const [settled, setSettled] = useState<string | null>(null);

  const stagedProps: ImageProps = media
    ? {
        ...imageProps,
        // What shows from afar stays while another attempt to store it runs.
        source: stagedSource(source, localUri ?? (hasFailed ? remoteUrl : null)),
        recyclingKey: media.identity,
        cachePolicy: 'memory',
      }
    : { ...imageProps, source };
  if (!loader) return <Image {...stagedProps} />;

  const shown = media?.identity ?? uri ?? (typeof source === 'number' ? String(source) : null);
  const { style, testID, onLoad, onError, ...fillingProps } = stagedProps;
  return (
    <View style={[style, styles.frame]} testID={testID}>
      {shown !== null && (
        <Image
          {...fillingProps}
          style={StyleSheet.absoluteFill}
          onLoad={(event) => {
            setSettled(shown);
            onLoad?.(event);
          }}
          onError={(event) => {
            setSettled(shown);
            onError?.(event);
          }}
        />
      )}
      {/* Where nothing comes, the image view would wait for ever. */}
      {(pending || (shown !== null && shown !== settled && !isSilent)) && (
        <View pointerEvents="none" style={styles.loader}>
          {loader === true ? <FittedIndicator mediaKey={media?.key ?? null} color={loaderColor} /> : loader}
        </View>
      )}
    </View>
  );
}

interface FittedIndicatorProps {
  mediaKey: string | null;
  color?: string;
}

/** Alone follows the download, so that the picture around it is not drawn anew with every step. */
function FittedIndicator({ mediaKey, color }: FittedIndicatorProps) {
  const [side, setSide] = useState(0);
  const progress = useMediaDownloadProgress(mediaKey);
  const measure = ({ nativeEvent: { layout } }: LayoutChangeEvent) => setSide(Math.min(layout.width, layout.height));
  const size = Math.min(MAX_INDICATOR, Math.max(MIN_INDICATOR, Math.round(side / 2)));
  return (
    <View onLayout={measure} style={styles.loader} testID="media-loader">
      {side > 0 && <MediaDownloadIndicator progress={progress} size={size} color={color} />}
    </View>
  );
}

function uriOf(source: ImageProps['source']): string | null {
  if (typeof source === 'string') return source;
  return isSingleSource(source) ? (source.uri ?? null) : null;
}

function isSingleSource(source: ImageProps['source']): source is ImageSource {
  return typeof source === 'object' && source !== null && !Array.isArray(source) && 'uri' in source;
}

function stagedSource(source: ImageProps['source'], uri: string | null): ImageSource | undefined {
  if (uri === null) return undefined;
  return isSingleSource(source) ? { ...source, uri } : { uri };
}

const styles = StyleSheet.create({
  frame: { overflow: 'hidden' },
  loader: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
});
