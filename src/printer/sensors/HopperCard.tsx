/*
 * Passes the model's hopper to its view, with empty values for 'unknown', and shows no card
 * without a hopper.
 */
import { usePrinterModel } from '../model/PrinterModelProvider';
import { HopperCardView } from './HopperCardView';

const UNKNOWN = { massAmount: null, fillFraction: 0, materialName: null };

export function HopperCard() {
  const { hopper } = usePrinterModel();
  return hopper && <HopperCardView {...(hopper === 'unknown' ? UNKNOWN : hopper)} />;
}
