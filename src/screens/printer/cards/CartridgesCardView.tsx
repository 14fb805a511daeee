/*
 * Turns each slot into a display description first and then picks the layout by the number of
 * slots: a lone slot gets its own card, several share a wrapping row.
 */
import { StyleSheet, View } from 'react-native';

import { useTranslation } from '../../../i18n/useTranslation';
import type { SlotWithVariant } from '../../../printer/parts/slotVariant';
import { SingleSlotCard } from './SingleSlotCard';
import { loadingSlotDisplay, slotDisplay } from './slotDisplay';
import { SplitSlotCard } from './SplitSlotCard';

interface CartridgesCardViewProps {
  /** In the order of their positions. */
  slotsWithVariants: readonly SlotWithVariant[];
  isLoading?: boolean;
  /**
   * Undefined counts as true, so a printer whose type info is missing still shows volumes.
   */
  showVolume?: boolean;
}

export function CartridgesCardView({
  slotsWithVariants,
  isLoading = false,
  showVolume = true,
}: CartridgesCardViewProps) {
  const { t } = useTranslation();
  const options = { slotCount: slotsWithVariants.length, showVolume, t };
  // While loading only the index is used, so the slots keep their number and places.
  const displays = slotsWithVariants.map((slot) =>
    isLoading ? loadingSlotDisplay(slot.index, options) : slotDisplay(slot, options),
  );
  const [first] = displays;
  // The check on first also narrows its type, as an array element may be undefined.
  if (first && displays.length === 1) return <SingleSlotCard display={first} />;
  return (
    <View style={styles.row}>
      {displays.map((display, index) => (
        <SplitSlotCard key={index} display={display} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
});
