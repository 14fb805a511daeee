import { StyleSheet, Text, View } from 'react-native';

import { FilterTag, type FilterTagProps } from '../../ui/FilterTag';
import { PAGE_MAX_WIDTH, PAGE_SIDE_PADDING } from '../../ui/page/pageMeasures';
import { SegTabs } from '../../ui/SegTabs';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemedStyles } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';
import { EditTag, type EditTagProps } from './EditTag';
import type { PrintsTab } from './usePrintList';

export const PRINTS_TABS: readonly PrintsTab[] = ['queue', 'history', 'favorites'];

export interface PrintsHeaderProps {
  title: string;
  filter?: Pick<FilterTagProps, 'label' | 'accessibilityHint' | 'onPress'>;
  edit?: EditTagProps;
  tab: PrintsTab;
  onTabChange: (tab: PrintsTab) => void;
  labels: Record<PrintsTab, string>;
  /** With one, there is nothing to choose. */
  tabs?: readonly PrintsTab[];
  /** Room for what floats over its top. */
  topPad?: number;
}

/** Stands above the lists of prints. */
export function PrintsHeader({
  title,
  filter,
  edit,
  tab,
  onTabChange,
  labels,
  tabs = PRINTS_TABS,
  topPad = 0,
}: PrintsHeaderProps) {
  const styles = useThemedStyles(createStyles);
  return (
    <View style={[styles.header, { paddingTop: topPad }]}>
      <View style={styles.column}>
        <View style={styles.titleRow}>
          <Text accessibilityRole="header" style={styles.title}>
            {title}
          </Text>
          {edit && <EditTag {...edit} />}
          {filter && <FilterTag {...filter} variant="outline" testID="prints-filter-tag" />}
        </View>
        {tabs.length > 1 && (
          <SegTabs
            animated
            analyticsName="prints"
            value={tab}
            onChange={onTabChange}
            options={tabs.map((value) => ({ value, label: labels[value], testID: `prints-segment-${value}` }))}
          />
        )}
      </View>
    </View>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    header: { borderBottomWidth: 1, borderColor: colors.border },
    column: {
      width: '100%',
      maxWidth: PAGE_MAX_WIDTH,
      alignSelf: 'center',
      gap: 8,
      paddingHorizontal: PAGE_SIDE_PADDING,
      paddingBottom: 12,
    },
    titleRow: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
    title: { flex: 1, color: colors.text, fontFamily: fontFamily.medium, fontSize: 24, lineHeight: 32 },
  });
