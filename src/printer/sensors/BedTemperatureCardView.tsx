/*
 * Draws the bed temperature on a sensor card, with one decimal and its unit, or the text for an
 * unknown value and no unit.
 */
import { formatDecimal } from '../../i18n/format';
import { useTranslation } from '../../i18n/useTranslation';
import { HorizontalLevelBar } from './HorizontalLevelBar';
import { SensorCard } from './SensorCard';

/** `temperatureC` is null while it is not known. */
export function BedTemperatureCardView({ temperatureC }: { temperatureC: number | null }) {
  const { t } = useTranslation();
  // The bar has no scale: it is full for any known temperature, 0 included, and empty otherwise.
  const isKnown = temperatureC !== null;
  return (
    <SensorCard
      label={t('printerView.bedTemperature')}
      value={isKnown ? formatDecimal(temperatureC, 1) : t('printerView.sensorValueUnknown')}
      unit={isKnown ? t('printerView.bedTemperatureUnit') : undefined}
      isKnown={isKnown}
    >
      <HorizontalLevelBar fillFraction={isKnown ? 1 : 0} />
    </SensorCard>
  );
}
