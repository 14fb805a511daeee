/*
 * Shows a chamber's state as a text and a coloured dot on a sensor card.
 */
import { useTranslation } from '../../i18n/useTranslation';
import type { NormalizedBuildChamber } from '../model/normalizedStatus';
import { StatusDot } from '../../ui/StatusDot';
import { useThemeColors } from '../../ui/theme/themeStore';
import { SensorCard } from './SensorCard';

/**
 * Indexed by the status itself, so a new member of NormalizedBuildChamber needs a text here.
 */
const TEXTS = {
  present: 'printerView.chamberPresent',
  missing: 'printerView.chamberMissing',
  unknown: 'printerView.sensorValueUnknown',
} as const;

/** Whether the chamber that holds the powder is in its place. */
export function BuildChamberCardView({ status }: { status: NormalizedBuildChamber }) {
  const { t } = useTranslation();
  const { positive, textSecondary } = useThemeColors();
  // Missing and unknown share the muted look; only the text tells them apart.
  const isPresent = status === 'present';
  return (
    <SensorCard
      label={t('printerView.buildChamber')}
      trailing={<StatusDot color={isPresent ? positive : textSecondary} />}
      value={t(TEXTS[status])}
      isKnown={isPresent}
    />
  );
}
