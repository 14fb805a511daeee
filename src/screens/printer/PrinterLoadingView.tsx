import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useTranslation } from '../../i18n/useTranslation';
import { PAGE_COLUMN, PAGE_SIDE_PADDING, topGap } from '../../ui/page/pageMeasures';
import { Skeleton } from '../../ui/Skeleton';
import { useThemeColors } from '../../ui/theme/themeStore';
import { HERO_VIEWPORT_H, PAGE_GAP, PRINTER_APP_BAR_GAP, PRINTER_APP_BAR_PILL_H } from './measures';

export function PrinterLoadingView() {
  const { t } = useTranslation();
  const { top } = useSafeAreaInsets();
  const { background } = useThemeColors();
  return (
    <View
      aria-busy
      accessible
      role="progressbar"
      accessibilityLabel={t('printerView.loading')}
      style={[styles.screen, { backgroundColor: background, paddingTop: topGap(top) + PRINTER_APP_BAR_PILL_H }]}
      testID="printer-loading-view"
    >
      <View style={styles.column}>
        <Skeleton width={180} height={32} radius={16} style={styles.bar} />
        <Skeleton width="100%" height={HERO_VIEWPORT_H} radius={24} />
        <View style={styles.row}>
          <Skeleton width="48%" height={140} radius={16} />
          <Skeleton width="48%" height={140} radius={16} />
        </View>
        <Skeleton width="100%" height={96} radius={16} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, overflow: 'hidden' },
  column: {
    ...PAGE_COLUMN,
    gap: PAGE_GAP,
    paddingHorizontal: PAGE_SIDE_PADDING,
  },
  bar: { alignSelf: 'center', marginBottom: PRINTER_APP_BAR_GAP },
  row: { flexDirection: 'row', justifyContent: 'space-between' },
});
