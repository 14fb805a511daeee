/*
 * Tells two gaps in the model's bed temperature apart: null shows no card, 'unknown' a card
 * without a value.
 */
import { usePrinterModel } from '../model/PrinterModelProvider';
import { BedTemperatureCardView } from './BedTemperatureCardView';

export function BedTemperatureCard() {
  const { bedTemperatureC } = usePrinterModel();
  if (bedTemperatureC === null) return null;
  return <BedTemperatureCardView temperatureC={bedTemperatureC === 'unknown' ? null : bedTemperatureC} />;
}
