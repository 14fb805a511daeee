import { StyleSheet, View } from 'react-native';

import { Skeleton } from './Skeleton';
import { useThemeColors } from './theme/themeStore';

interface PrintCardSkeletonListProps {
  count?: number;
  /** The prints will stand in sections with a heading. */
  hasHeading?: boolean;
  /** They will be no cards, but the rows of a page that has its own margins. */
  isFlat?: boolean;
}

/** Placeholders where the prints of a list will stand, while it loads. */
export function PrintCardSkeletonList({ count = 5, hasHeading = false, isFlat = false }: PrintCardSkeletonListProps) {
  const { background } = useThemeColors();
  const row = isFlat ? styles.flat : [styles.card, { backgroundColor: background }];
  return (
    <View>
      {hasHeading && <Skeleton width={72} height={14} style={isFlat ? styles.flatHeading : styles.heading} />}
      {Array.from({ length: count }, (_, index) => (
        <View key={index} style={[styles.row, row]}>
          <Skeleton {...(isFlat ? FLAT_PICTURE : PICTURE)} radius={12} />
          <View style={styles.lines}>
            <Skeleton width="70%" height={14} />
            <Skeleton width="45%" />
            <Skeleton width="55%" />
          </View>
        </View>
      ))}
    </View>
  );
}

const PICTURE = { width: 120, height: 80 };
const FLAT_PICTURE = { width: 146, height: 82 };

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  card: { marginHorizontal: 20, marginTop: 8, padding: 3 },
  flat: { paddingVertical: 4 },
  lines: { flex: 1, gap: 8 },
  heading: { marginTop: 22, marginBottom: 10, marginLeft: 24 },
  flatHeading: { marginTop: 22, marginBottom: 6 },
});
