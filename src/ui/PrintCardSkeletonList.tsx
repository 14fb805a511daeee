import { StyleSheet, View } from 'react-native';

import { Skeleton } from './Skeleton';
import { useThemeColors } from './theme/themeStore';

/** Placeholders in the shape of print cards, while a prints list loads. */
export function PrintCardSkeletonList({ count = 5 }: { count?: number }) {
  return (
    <View>
      {Array.from({ length: count }, (_, index) => (
        <PrintCardSkeleton key={index} />
      ))}
    </View>
  );
}

function PrintCardSkeleton() {
  const { background } = useThemeColors();
  return (
    <View style={[styles.card, { backgroundColor: background }]}>
      <Skeleton width={120} height={80} radius={12} />
      <View style={styles.lines}>
        <Skeleton width="70%" height={14} />
        <Skeleton width="45%" />
        <Skeleton width="55%" />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { flexDirection: 'row', alignItems: 'center', gap: 8, marginHorizontal: 20, marginTop: 8, padding: 3 },
  lines: { flex: 1, gap: 8 },
});
