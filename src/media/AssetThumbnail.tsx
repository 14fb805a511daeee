import type { ImageProps } from 'expo-image';
import { View } from 'react-native';

import type { AssetKind } from '../realtime/assets/printAssets';
import { useThemeColors } from '../ui/theme/themeStore';
import { CachedImage } from './CachedImage';
import type { AssetReference } from './fetchNatsAssetUri';
import { NatsAssetImage } from './NatsAssetImage';

export interface AssetThumbnailProps extends Pick<ImageProps, 'style' | 'contentFit' | 'testID'> {
  uri?: string | null;
  /** Comes before `uri`. */
  reference?: AssetReference | null;
  kind?: AssetKind;
}

/** A print's picture, from wherever it can be had. */
export function AssetThumbnail({ uri, reference, kind, contentFit = 'cover', ...box }: AssetThumbnailProps) {
  const colors = useThemeColors();
  if (reference?.name) return <NatsAssetImage {...box} reference={reference} kind={kind} contentFit={contentFit} />;
  if (!uri) return <View {...box} style={[{ backgroundColor: colors.background }, box.style]} />;
  return <CachedImage {...box} source={uri} contentFit={contentFit} loader loaderColor={colors.textMuted} />;
}
