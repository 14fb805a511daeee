/*
 * Lists the parts of a print in a section that starts open, one row for each part in the order
 * given. A part with a known volume also gets a tag with the formatted amount. Both components
 * build their styles from the same `createStyles`, so they follow the theme together.
 */
import { StyleSheet, Text, View } from 'react-native';

import { formatVolumeMl } from '../../i18n/format';
import { useTranslation } from '../../i18n/useTranslation';
import { CollapsibleSection } from '../../ui/CollapsibleSection';
import { Icon, VelmarinIcon } from '../../ui/Icon';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../ui/theme/tokens';
import type { PrintPart } from './printDetailData';

/** The models of a print, each with the material that it takes where that is known. */
export function ModelsSection({ parts }: { parts: readonly PrintPart[] }) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  // An empty list leaves the section in place with a note in it. The index is part of the key
  // because a guid may occur twice, and equal keys would confuse React. Volume is compared with
  // null, so a volume of 0 still gets its tag.
  return (
    <CollapsibleSection title={t('jobDetail.sectionModels')} defaultOpen testID="models">
      {parts.length === 0 ? (
        <Text style={styles.nothing}>{t('printDetail.modelsNoData')}</Text>
      ) : (
        parts.map(({ guid, name, volumeMl }, index) => (
          <View key={`${guid} ${index}`} style={[styles.row, index < parts.length - 1 && styles.divided]}>
            <Text style={styles.name}>{name}</Text>
            {volumeMl !== null && <VolumeTag text={formatVolumeMl(volumeMl, 2)} />}
          </View>
        ))
      )}
    </CollapsibleSection>
  );
}

function VolumeTag({ text }: { text: string }) {
  const { textSecondary } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  return (
    <View style={styles.tag}>
      <VelmarinIcon name={Icon.Drops} size={18} color={textSecondary} />
      <Text style={styles.tagText}>{text}</Text>
    </View>
  );
}

/**
 * The name starts from a basis of 160, which decides when a row wraps. With 200 inside the
 * padding, the name and the gap of 12 leave 28, so a wider tag moves to a second line.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    nothing: {
      padding: 16,
      textAlign: 'center',
      fontFamily: fontFamily.regular,
      fontSize: 14,
      color: colors.textSecondary,
    },
    row: {
      minHeight: 50,
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      columnGap: 12,
      rowGap: 4,
      paddingHorizontal: 16,
      paddingVertical: 12,
    },
    divided: { borderBottomWidth: 1, borderBottomColor: colors.borderStrong },
    name: {
      flexGrow: 1,
      flexShrink: 1,
      flexBasis: 160,
      fontFamily: fontFamily.regular,
      fontSize: 14,
      lineHeight: 21,
      color: colors.text,
    },
    tag: {
      minHeight: 24,
      flexDirection: 'row',
      alignItems: 'center',
      gap: 4,
      paddingHorizontal: 8,
      borderRadius: cornerRadius.m,
      backgroundColor: colors.border,
    },
    tagText: {
      fontFamily: fontFamily.regular,
      fontSize: 13,
      lineHeight: 19,
      fontVariant: ['tabular-nums'],
      color: colors.textSecondary,
    },
  });
