import { useState } from 'react';

import { usePrinterModel } from '../../../printer/model/PrinterModelProvider';
import { useStatusAge } from '../../../printer/useStatusAge';
import { useLiveStream } from '../../../media/live/useLiveStream';
import type { HeroSuggestion } from '../suggested/useSuggestions';
import { createHeroPrintReader, suggestedHeroPrint } from './heroPrint';
import type { HeroTab } from './HeroTabs';
import { LiveSnapshot } from './LiveSnapshot';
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
  const [chosenTab, setChosenTab] = useState<HeroTab>('timeline');
  const { liveStreamUnavailable } = model.actions;
  // The choice outlives a camera that is off for a while.
  const tab = liveStreamUnavailable ? 'timeline' : chosenTab;
  const camera = useLiveStream(model.serial, tab === 'livecam' && props.onScreen);
  const { live } = camera;
  return (
    <>
      <PrinterHeroView
        {...props}
        tab={tab}
        onTabChange={setChosenTab}
        camera={camera}
        // Before the printer has been heard there is no reason to tell.
        cameraUnavailable={liveStreamUnavailable && model.isInitialLoading ? 'unsupported' : liveStreamUnavailable}
        print={print}
        times={useHeroTimes(print, model)}
        picture={useHeroPicture(print)}
        standIn={model.deviceInfo.printerTypeInfo?.heroImage ?? null}
        // Only a running print changes by itself.
        age={print.mode === 'printing' ? age : null}
        direction={suggestion?.direction ?? 0}
        hidesFigures={suggestion?.isMoving ?? false}
      />
      {tab === 'livecam' && <LiveSnapshot stream={live.state === 'streaming' && live.isShown ? live.stream : null} />}
    </>
  );
}
