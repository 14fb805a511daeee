import { StyleSheet, View } from 'react-native';

import { CartridgeLevelGauge } from '../../../ui/CartridgeLevelGauge';
import { fontScaleUpTo } from '../../../ui/largeFont';
import { useThemeColors } from '../../../ui/theme/themeStore';
import { cornerRadius } from '../../../ui/theme/tokens';
import { demandColors } from './demandColors';
import type { SlotDisplay } from './slotDisplay';
import { Reading, SlotNames } from './SlotTexts';
import { StatusDot } from '../../../ui/StatusDot';

/** Two fit beside each other on a phone, more on a tablet. In a large font each has a line of its own. */
const LEAST_WIDTH = 130;

/** One of several slots that stand side by side. */
export function SplitSlotCard({ display }: { display: SlotDisplay }) {
  const colors = useThemeColors();
  return (
    <View
      style={[
        styles.card,
        { flexBasis: LEAST_WIDTH * fontScaleUpTo(Infinity) },
        demandColors(colors, display.demand, colors.background),
      ]}
    >
      <View style={styles.texts}>
        <SlotNames display={display} />
        <Reading display={display} />
      </View>
      <View style={styles.rail}>
        <StatusDot color={colors[display.ledColor]} />
        <CartridgeLevelGauge orientation="vertical" fillFraction={display.fillFraction} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    flexGrow: 1,
    flexShrink: 1,
    minWidth: 0,
    minHeight: 112,
    flexDirection: 'row',
    gap: 8,
    padding: 16,
    borderWidth: 1,
    borderRadius: cornerRadius.xl,
  },
  texts: { flex: 1, minWidth: 0, justifyContent: 'space-between', gap: 12 },
  rail: { alignItems: 'flex-end', justifyContent: 'space-between', gap: 12 },
});
