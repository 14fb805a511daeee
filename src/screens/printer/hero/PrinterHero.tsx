import { useState } from 'react';

import { usePrinterModel } from '../../../printer/model/PrinterModelProvider';
import { useStatusAge } from '../../../printer/useStatusAge';
import type { HeroSuggestion } from '../suggested/useSuggestions';
import { createHeroPrintReader, suggestedHeroPrint } from './heroPrint';
import { PrinterHeroView, type PrinterHeroViewProps } from './PrinterHeroView';
import { useHeroPicture } from './useHeroPicture';
import { useHeroTimes } from './useHeroTimes';

interface PrinterHeroProps extends Pick<PrinterHeroViewProps, 'onScreen' | 'expanded' | 'onExpandedChange'> {
  serial: string;
  /** The suggested job in view, while the printer has nothing else to show. */
  suggestion: HeroSuggestion | null;
}

/** The print that matters now: the one that runs, else the one that has just ended, else the next one. */
export function PrinterHero({ serial, ...props }: PrinterHeroProps) {
  // Nothing moves over from one printer's print to another's.
  return <HeroOfPrinter key={serial} {...props} />;
}

function HeroOfPrinter({ suggestion, ...props }: Omit<PrinterHeroProps, 'serial'>) {
  const model = usePrinterModel();
  const [readPrint] = useState(createHeroPrintReader);
  const print = suggestedHeroPrint(suggestion) ?? readPrint(model);
  const age = useStatusAge(model);
  return (
    <PrinterHeroView
      {...props}
      print={print}
      times={useHeroTimes(print, model)}
      picture={useHeroPicture(print)}
      standIn={model.deviceInfo.printerTypeInfo?.heroImage ?? null}
      // Only a running print changes by itself.
      age={print.mode === 'printing' ? age : null}
      direction={suggestion?.direction ?? 0}
      hidesFigures={suggestion?.isMoving ?? false}
    />
  );
}
