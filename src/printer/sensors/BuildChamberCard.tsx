/*
 * Shows the chamber's state from the printer model, and nothing when the model has none.
 */
import { usePrinterModel } from '../model/PrinterModelProvider';
import { BuildChamberCardView } from './BuildChamberCardView';

export function BuildChamberCard() {
  const { buildChamber } = usePrinterModel();
  return buildChamber && <BuildChamberCardView status={buildChamber} />;
}
