import { useTranslation } from 'react-i18next';

import { usePrinterModel } from '../../../printer/model/PrinterModelProvider';
import { CartridgesCardView } from './CartridgesCardView';
import type { SlotWithVariant } from './slotDisplay';
import { slotVariant } from './slotVariant';

/** Shows what is in each cartridge slot, how much is left, and what keeps it from feeding the tank. */
export function CartridgesCard() {
  const { t } = useTranslation();
  const model = usePrinterModel();
  const { cartridgeSlots, numCartridgeSlots, pumpState, openMaterialMode, mixedResin } = model;
  const typeInfo = model.deviceInfo.printerTypeInfo;
  const isSwitchedOff = model.status.state === 'offline';
  const isLoading = model.isInitialLoading || (model.isLoadingPhysicalStatus && !isSwitchedOff);
  const isOffline = isLoading || isSwitchedOff;
  const slotCount = numCartridgeSlots || (isOffline && typeInfo?.cartridgeSlotCount) || 0;
  if (slotCount === 0) return null;

  const tankMaterialCode = model.tank?.materialCode ?? null;
  const slotsWithVariants = Array.from({ length: slotCount }, (_, index): SlotWithVariant => {
    const slot = (!isOffline && cartridgeSlots.find((candidate) => candidate.index === index)) || null;
    const facts = { slot, tankMaterialCode, pumpState, openMaterialMode, mixedResin };
    return { slot, index, variant: isOffline ? 'missing' : slotVariant(facts) };
  });
  return (
    <CartridgesCardView
      slotsWithVariants={slotsWithVariants}
      offline={isOffline}
      emptyLabel={isLoading ? t('printerView.loading') : undefined}
      showVolume={typeInfo?.reportsCartridgeVolume}
    />
  );
}
