import { memo, type ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';

import { formatDurationHm } from '../i18n/format';
import { AssetThumbnail, type AssetThumbnailProps } from '../media/AssetThumbnail';
import type { AssetReference } from '../media/fetchNatsAssetUri';
import { BRAND_MARK_PATH_D } from '../ui/brandMarkPaths';
import { useIsLookedAt } from '../ui/list/ListPace';
import type { ThemeColors } from '../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../ui/theme/tokens';

const MARK_SIZE = 53;

export interface PrintPictures {
  thumbnailUri?: string | null;
  thumbnailReference?: AssetReference | null;
  /** What hung on the platform in the end; shown in place of the thumbnail. */
  postPrintPhotoUri?: string | null;
  postPrintPhotoReference?: AssetReference | null;
}

interface PrintPictureProps extends PrintPictures {
  width: number;
  height: number;
  /** In a corner of the picture, such as how long the print takes. */
  badge?: ReactNode;
}

/** The picture by which the user knows a print in a list. */
export const PrintPicture = memo(function PrintPicture({ width, height, badge, ...pictures }: PrintPictureProps) {
  const { icon } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  const { uri, reference, ...look } = pictureOf(pictures);
  return (
    <View style={[styles.box, { width, height }]}>
      {uri || reference?.name ? (
        <LateThumbnail
          // each signing gives the address another query
          key={reference?.name ?? uri?.split('?')[0]}
          uri={uri}
          reference={reference}
          {...look}
          style={StyleSheet.absoluteFill}
        />
      ) : (
        <Svg width={MARK_SIZE} height={MARK_SIZE} viewBox="0 0 128 128" opacity={0.25}>
          <Path d={BRAND_MARK_PATH_D} fill={icon} />
        </Svg>
      )}
      {badge ? (
        <Text maxFontSizeMultiplier={1.3} numberOfLines={1} style={styles.badge}>
          {badge}
        </Text>
      ) : null}
    </View>
  );
});

/** The photo, and behind it the picture of the model: printers and the service keep photos for a while only. */
function pictureOf(pictures: PrintPictures): AssetThumbnailProps {
  const { thumbnailUri, thumbnailReference, postPrintPhotoUri, postPrintPhotoReference } = pictures;
  const model: AssetThumbnailProps = {
    uri: thumbnailUri,
    reference: thumbnailReference,
    kind: 'thumbnail',
    contentFit: 'contain',
  };
  if (!postPrintPhotoUri && !postPrintPhotoReference?.name) return model;
  const hasModel = Boolean(thumbnailUri || thumbnailReference?.name);
  return {
    uri: postPrintPhotoUri,
    reference: postPrintPhotoReference,
    kind: 'photo',
    contentFit: 'cover',
    standIn: hasModel ? <AssetThumbnail {...model} style={StyleSheet.absoluteFill} /> : undefined,
  };
}

/** A row that only flies past in a long list needs no picture. */
function LateThumbnail(picture: AssetThumbnailProps) {
  return useIsLookedAt() ? <AssetThumbnail {...picture} /> : null;
}

/** How long a print takes, by whole minutes that have passed. Empty when that is not known. */
export function formatDurationMs(ms: number | null | undefined): string {
  if (!ms || !(ms > 0)) return '';
  const minutes = Math.floor(ms / 60_000);
  return formatDurationHm(Math.floor(minutes / 60), minutes % 60);
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    box: {
      overflow: 'hidden',
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: cornerRadius.inner,
      backgroundColor: colors.background,
    },
    badge: {
      position: 'absolute',
      right: 4,
      bottom: 4,
      maxWidth: '94%',
      paddingHorizontal: 5,
      paddingVertical: 1,
      borderRadius: cornerRadius.s,
      backgroundColor: 'rgba(17,17,16,0.6)',
      color: '#FEFDF9',
      fontFamily: fontFamily.bold,
      fontSize: 10,
      lineHeight: 14,
      letterSpacing: 0.2,
      textTransform: 'uppercase',
    },
  });
