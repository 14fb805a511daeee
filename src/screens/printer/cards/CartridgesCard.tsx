import { usePrinterModel } from '../../../printer/model/PrinterModelProvider';
import { CartridgesCardView } from './CartridgesCardView';
import { isPartLoading } from './partCard';
import type { SlotWithVariant } from './slotDisplay';
import { slotVariant } from './slotVariant';

/** Shows what is in each cartridge slot, how much is left, and what keeps it from feeding the tank. */
export function CartridgesCard() {
  const model = usePrinterModel();
  const { cartridgeSlots, areCartridgesKnown, numCartridgeSlots } = model;
  const { pumpState, openMaterialMode, mixedResin } = model;
  if (numCartridgeSlots === 0) return null;

  const tankMaterialCode = model.tank?.materialCode ?? null;
  const slotsWithVariants = Array.from({ length: numCartridgeSlots }, (_, index): SlotWithVariant => {
    const slot = cartridgeSlots.find((candidate) => candidate.index === index) ?? null;
    const facts = { slot, areCartridgesKnown, tankMaterialCode, pumpState, openMaterialMode, mixedResin };
    return { slot, index, variant: slotVariant(facts) };
  });
  return (
    <CartridgesCardView
      slotsWithVariants={slotsWithVariants}
      isLoading={isPartLoading(model, areCartridgesKnown ? cartridgeSlots : null)}
      showVolume={model.deviceInfo.printerTypeInfo?.reportsCartridgeVolume}
    />
  );
}
