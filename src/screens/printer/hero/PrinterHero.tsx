import { useState } from 'react';
import { useTranslation } from 'react-i18next';

import { usePrinterModel } from '../../../printer/model/PrinterModelProvider';
import type { PrinterModel } from '../../../printer/model/printerModel';
import { formatTimeAgo } from '../../../printer/printerTexts';
import { useMinuteTick } from '../../../printer/useMinuteTick';
import { useIsNextPrintAwaited } from '../usePrintQueueState';
import { createHeroPrintReader, type HeroPrint } from './heroPrint';
import { PrinterHeroView, type PrinterHeroViewProps } from './PrinterHeroView';
import { useHeroPicture } from './useHeroPicture';
import { useHeroTimes } from './useHeroTimes';

interface PrinterHeroProps extends Pick<PrinterHeroViewProps, 'onScreen' | 'expanded' | 'onExpandedChange'> {
  serial: string;
}

/** The print that matters now: the one that runs, else the one that has just ended, else the next one. */
export function PrinterHero({ serial, ...props }: PrinterHeroProps) {
  // Nothing moves over from one printer's print to another's.
  return <HeroOfPrinter key={serial} {...props} />;
}

function HeroOfPrinter(props: Omit<PrinterHeroProps, 'serial'>) {
  const model = usePrinterModel();
  const [readPrint] = useState(createHeroPrintReader);
  const isNextPrintAwaited = useIsNextPrintAwaited();
  const print = readPrint(isNextPrintAwaited ? { ...model, isInitialLoading: true } : model);
  return (
    <PrinterHeroView
      {...props}
      print={print}
      times={useHeroTimes(print, model)}
      picture={useHeroPicture(print)}
      standIn={model.deviceInfo.printerTypeInfo?.heroImage ?? null}
      age={useFiguresAge(print, model)}
    />
  );
}

/** Only a running print changes by itself. */
function useFiguresAge(print: HeroPrint, { source, isRealtimeConnected, liveness, lastUpdatedAt }: PrinterModel) {
  const { t } = useTranslation();
  const now = useMinuteTick();
  const isOld = liveness === 'stale' || (source === 'nats' && !isRealtimeConnected);
  return print.mode === 'printing' && isOld && lastUpdatedAt ? formatTimeAgo(lastUpdatedAt, now, t) : null;
}
