/*
 * Lays out one slot across the full width: names and status light on top, the reading and a
 * horizontal gauge below. All texts, colours and the fill arrive ready in the display object, so
 * nothing is decided here but the layout. In a large font the reading and the gauge stand under
 * each other.
 */
import { StyleSheet, View } from 'react-native';

import { CartridgeLevelGauge } from '../../../ui/CartridgeLevelGauge';
import { isFontLarge } from '../../../ui/largeFont';
import { useThemeColors } from '../../../ui/theme/themeStore';
import { cornerRadius } from '../../../ui/theme/tokens';
import { demandColors } from './demandColors';
import type { SlotDisplay } from './slotDisplay';
import { Reading, SlotNames } from './SlotTexts';
import { StatusDot } from '../../../ui/StatusDot';

/** The only slot of a printer, over the whole width. */
export function SingleSlotCard({ display }: { display: SlotDisplay }) {
  const colors = useThemeColors();
  return (
    <View style={[styles.card, demandColors(colors, display.demand, colors.background)]}>
      <View style={styles.top}>
        <View style={styles.texts}>
          <SlotNames display={display} />
        </View>
        <StatusDot color={colors[display.ledColor]} />
      </View>
      <View style={isFontLarge() ? styles.stacked : styles.bottom}>
        <View style={!isFontLarge() && styles.texts}>
          <Reading display={display} />
        </View>
        <CartridgeLevelGauge orientation="horizontal" fillFraction={display.fillFraction} />
      </View>
    </View>
  );
}

/**
 * `minWidth: 0` lets a long name shrink rather than push the light out of its row. The stacked
 * layout leaves `texts` off, since in a column its flex would act on the height.
 */
const styles = StyleSheet.create({
  card: {
    minHeight: 112,
    justifyContent: 'space-between',
    gap: 12,
    padding: 16,
    borderWidth: 1,
    borderRadius: cornerRadius.xl,
  },
  top: { flexDirection: 'row', gap: 12 },
  bottom: { flexDirection: 'row', alignItems: 'flex-end', gap: 12 },
  stacked: { gap: 12 },
  texts: { flex: 1, minWidth: 0 },
});
