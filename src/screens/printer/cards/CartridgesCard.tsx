import { usePrinterModel } from '../../../printer/model/PrinterModelProvider';
import { slotAt } from '../../../printer/parts/slotVariant';
import { CartridgesCardView } from './CartridgesCardView';
import { isPartLoading } from './partCard';

/** Shows what is in each cartridge slot, how much is left, and what keeps it from feeding the tank. */
export function CartridgesCard() {
  const model = usePrinterModel();
  const { numCartridgeSlots } = model;
  if (numCartridgeSlots === 0) return null;
  return (
    <CartridgesCardView
      slotsWithVariants={Array.from({ length: numCartridgeSlots }, (_, index) => slotAt(model, index))}
      isLoading={isPartLoading(model, model.areCartridgesKnown)}
      showVolume={model.deviceInfo.printerTypeInfo?.reportsCartridgeVolume}
    />
  );
}
