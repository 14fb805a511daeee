import { Image, type ImageProps } from 'expo-image';
import type { ReactElement } from 'react';
import { StyleSheet, View } from 'react-native';

import { useTranslation } from '../i18n/useTranslation';
import type { AssetKind } from '../realtime/assets/printAssets';
import { Icon, VelmarinIcon } from '../ui/Icon';
import { useThemeColors } from '../ui/theme/themeStore';
import type { AssetReference } from './fetchNatsAssetUri';
import { MediaDownloadIndicator } from './MediaDownloadIndicator';
import { useMediaDownloadProgress } from './useMediaDownload';
import { useStagedNatsAsset } from './useNatsAsset';

const MARK_SIZE = 24;

interface NatsAssetImageProps extends Pick<ImageProps, 'style' | 'contentFit' | 'testID'> {
  reference: AssetReference;
  kind?: AssetKind;
  /** Takes the place of a picture that cannot be had. By default a mark says that it failed. */
  standIn?: ReactElement;
}

/** A picture out of the current printer's object store. */
export function NatsAssetImage({
  reference,
  kind = 'thumbnail',
  standIn,
  style,
  contentFit = 'cover',
  testID,
}: NatsAssetImageProps) {
  const { t } = useTranslation();
  const colors = useThemeColors();
  const { uri, isLoading, isError } = useStagedNatsAsset(reference, kind);
  if (uri) {
    return (
      <Image
        accessibilityLabel=""
        source={{ uri }}
        recyclingKey={reference.name}
        style={style}
        contentFit={contentFit}
        testID={testID}
      />
    );
  }
  if (isError && standIn) return standIn;
  return (
    <View style={[{ backgroundColor: colors.background }, styles.placeholder, style]} testID={testID}>
      {isLoading && <AssetProgress name={reference.name} color={colors.textMuted} />}
      {isError && (
        <View accessible role="img" aria-label={t('jobDetail.downloadFailed')}>
          <VelmarinIcon name={Icon.Warning} size={MARK_SIZE} color={colors.textMuted} />
        </View>
      )}
    </View>
  );
}

function AssetProgress({ name, color }: { name: string; color: string }) {
  return <MediaDownloadIndicator progress={useMediaDownloadProgress(name)} size={MARK_SIZE} color={color} />;
}

const styles = StyleSheet.create({
  placeholder: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
});
