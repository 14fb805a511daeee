import type { ImageProps } from 'expo-image';
import { type ReactElement, useState } from 'react';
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
  /** Takes the place of a picture that cannot be had. */
  standIn?: ReactElement;
}

/** A print's picture, from wherever it can be had. */
export function AssetThumbnail({ uri, reference, kind, standIn, contentFit = 'cover', ...box }: AssetThumbnailProps) {
  const colors = useThemeColors();
  const [isBroken, setIsBroken] = useState(false);
  if (reference?.name) return <NatsAssetImage {...box} {...{ reference, kind, standIn, contentFit }} />;
  if (isBroken && standIn) return standIn;
  if (!uri) return <View {...box} style={[{ backgroundColor: colors.background }, box.style]} />;
  return (
    <CachedImage
      {...box}
      source={uri}
      contentFit={contentFit}
      loader
      loaderColor={colors.textMuted}
      onError={() => setIsBroken(true)}
    />
  );
}
