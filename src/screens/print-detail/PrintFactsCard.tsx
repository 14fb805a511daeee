import type { ReactNode } from 'react';

import { useTranslation } from '../../i18n/useTranslation';
import { CardFrame, PrintCardSeparator } from '../../prints/CardFrame';
import { DetailItem } from '../../prints/DetailItem';
import { PrintName } from '../../prints/PrintName';
import { Icon } from '../../ui/Icon';
import type { PrintDetailData } from './printDetailData';

interface PrintFactsCardProps {
  data: PrintDetailData;
  /** Null while the print is not over: nothing is said about its timelapse. */
  timelapseEnabled: boolean | null;
  showUser?: boolean;
  showGroup?: boolean;
  topAction?: ReactNode;
  bottomAction?: ReactNode;
}

/** The facts of a print, with what can be done about it above and below them. */
export function PrintFactsCard({
  data,
  timelapseEnabled,
  showUser = true,
  showGroup = true,
  topAction,
  bottomAction,
}: PrintFactsCardProps) {
  const { t } = useTranslation();
  const facts = [
    { icon: Icon.Printer, label: t('printDetail.printer'), value: data.printer },
    { icon: Icon.Printers, label: t('printDetail.printerGroup'), value: showGroup && data.printerGroup },
    { icon: Icon.Materials, label: t('printDetail.material'), value: data.materialDisplay },
    { icon: Icon.Drops, label: t('jobDetail.quantityUsed'), value: data.volumeDisplay },
    { icon: Icon.Profile, label: t('printDetail.user'), value: showUser && data.userName },
    { icon: Icon.Layers, label: t('printDetail.layerThickness'), value: data.layerThicknessDisplay },
    { icon: Icon.ClockNine, label: t('jobDetail.totalJobDuration'), value: data.durationDisplay },
    {
      icon: Icon.Cube3d,
      label: t('jobDetail.models'),
      value: data.parts.length > 0 && t('jobDetail.partsCount', { count: data.parts.length }),
    },
    { icon: Icon.Settings, label: t('jobDetail.printSettings'), value: data.printSettingsName },
    {
      icon: Icon.Timelapses,
      label: t('jobDetail.timelapse'),
      value:
        timelapseEnabled !== null &&
        (timelapseEnabled ? t('jobDetail.timelapseEnabled') : t('jobDetail.timelapseDisabled')),
    },
    { icon: Icon.Pencil, label: t('jobDetail.printJobLabel'), value: data.jobLabel },
  ];
  return (
    <CardFrame testID="print-info-card">
      {topAction}
      {topAction ? <PrintCardSeparator /> : null}
      <PrintName name={data.name} />
      {facts.map(({ icon, label, value }) =>
        value ? <DetailItem key={label} icon={icon} label={label} value={value} /> : null,
      )}
      {bottomAction ? <PrintCardSeparator /> : null}
      {bottomAction}
    </CardFrame>
  );
}
