/*
 * Draws one print as a row of a list: its texts on one side, its picture with the duration on the
 * other. PrintJobListItemView only decides whether the row can be pressed and passes the rest to
 * ItemContent, which lays it out. Large fonts turn the row into a column, and a narrow form factor
 * picks the smaller picture.
 */
import { StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '../i18n/useTranslation';
import type { AssetReference } from '../media/fetchNatsAssetUri';
import type { PrintResult } from '../printer/model/normalizedStatus';
import { Icon, VelmarinIcon } from '../ui/Icon';
import { isFontLarge, lineLimit } from '../ui/largeFont';
import { useThemeColors } from '../ui/theme/themeStore';
import { fontFamily } from '../ui/theme/tokens';
import { Touchable } from '../ui/Touchable';
import { useFormFactor } from '../ui/useFormFactor';
import { PrintMeta } from './PrintMeta';
import { formatDurationMs, PrintPicture } from './PrintPicture';
import { PrintResultTag } from './PrintResultTag';

/**
 * Both sizes have nearly the same shape, 146 / 82 and 96 / 54 being about 1.78, so a photo that
 * covers the box is cropped alike in either.
 */
const PICTURE = { width: 146, height: 82 };
const SMALL_PICTURE = { width: 96, height: 54 };

interface PrintJobListItemProps {
  /**
   * When it is empty, a translated text for an untitled job stands in.
   */
  name: string;
  thumbnailReference: AssetReference | null;
  postPrintPhotoReference: AssetReference | null;
  materialName?: string | null;
  volumeMl?: number | null;
  /**
   * In milliseconds: 5,400,000 reaches the badge as 1 hour and 30 minutes, while null or zero
   * leaves the badge out.
   */
  estimatedMs?: number | null;
  result?: PrintResult | null;
  onPress?: () => void;
  testID?: string;
}

/** A print in a flat list. */
export function PrintJobListItemView({ onPress, testID, ...print }: PrintJobListItemProps) {
  // Without a handler the row is a plain View, and it has no chevron, which would promise
  // something to open.
  if (!onPress) {
    return (
      <View testID={testID}>
        <ItemContent {...print} hasChevron={false} />
      </View>
    );
  }
  return (
    <Touchable onPress={onPress} testID={testID}>
      <ItemContent {...print} hasChevron />
    </Touchable>
  );
}

type ItemContentProps = Omit<PrintJobListItemProps, 'onPress' | 'testID'> & { hasChevron: boolean };

/**
 * What is left in `pictures` goes to PrintPicture as it is, so a new prop that is not picture data
 * has to be taken out here.
 */
function ItemContent({ name, materialName, volumeMl, estimatedMs, result, hasChevron, ...pictures }: ItemContentProps) {
  const { t } = useTranslation();
  const { text, iconMuted } = useThemeColors();
  return (
    <View style={[styles.row, isFontLarge() && styles.stacked]}>
      <View style={[styles.texts, isFontLarge() && styles.stackedTexts]}>
        <View style={styles.nameRow}>
          <Text numberOfLines={lineLimit(1)} style={[styles.name, { color: text }]}>
            {name || t('queueSheet.untitledJob')}
          </Text>
          {hasChevron && <VelmarinIcon name={Icon.ChevronRight} size={24} color={iconMuted} />}
        </View>
        <PrintMeta materialName={materialName} volumeMl={volumeMl} />
        <PrintResultTag result={result} />
      </View>
      <PrintPicture
        {...pictures}
        {...(useFormFactor().isNarrow ? SMALL_PICTURE : PICTURE)}
        badge={formatDurationMs(estimatedMs)}
      />
    </View>
  );
}

/**
 * The texts come first in the tree, so both directions are reversed to put the picture before or
 * above them. stackedTexts undoes `flex: 1`, which in a column would govern the height instead of
 * the width.
 */
const styles = StyleSheet.create({
  // the picture stands first, and a screen reader begins with the name
  row: { flexDirection: 'row-reverse', alignItems: 'center', gap: 12, paddingVertical: 4 },
  stacked: { flexDirection: 'column-reverse', alignItems: 'stretch', gap: 8 },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  stackedTexts: { flexGrow: 0, flexShrink: 0, flexBasis: 'auto' },
  nameRow: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  name: { flex: 1, fontFamily: fontFamily.medium, fontSize: 14, lineHeight: 20 },
});
