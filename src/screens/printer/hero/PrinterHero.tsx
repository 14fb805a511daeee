import { useEffect, useState } from 'react';

import { useTranslation } from '../../../i18n/useTranslation';
import { lastActivePrinter } from '../../../printer/choice/lastActivePrinter';
import { usePrinterModel } from '../../../printer/model/PrinterModelProvider';
import { useStatusAge } from '../../../printer/useStatusAge';
import type { LiveStreamState } from '../../../media/live/liveStream';
import { useLiveSnapshot } from '../../../media/live/useLiveSnapshot';
import { useLiveStream } from '../../../media/live/useLiveStream';
import { useIsAppSeen } from '../../../media/useIsAppSeen';
import { usePhotoOnDemand } from '../../../media/usePhotoOnDemand';
import { useToast } from '../../../ui/toast/toast';
import type { HeroSuggestion } from '../suggested/useSuggestions';
import { createHeroPrintReader, hasBegun, suggestedHeroPrint } from './heroPrint';
import type { HeroTab } from './HeroTabs';
import { PrinterHeroView, type PrinterHeroViewProps } from './PrinterHeroView';
import { SnapshotControls } from './SnapshotControls';
import { useHeroPicture } from './useHeroPicture';
import { useHeroTimes } from './useHeroTimes';

interface PrinterHeroProps extends Pick<PrinterHeroViewProps, 'onScreen' | 'expanded' | 'onExpandedChange'> {
  serial: string;
  /** The suggested job in view, while the printer has nothing else to show. */
  suggestion: HeroSuggestion | null;
  /** It is not known yet whether there is one. */
  awaitsSuggestion: boolean;
}

/** The print that matters now: the one that runs, else the one that has just ended, else the next one. */
export function PrinterHero({ serial, ...props }: PrinterHeroProps) {
  // Nothing moves over from one printer's print to another's.
  return <HeroOfPrinter key={serial} {...props} />;
}

function HeroOfPrinter({ suggestion, awaitsSuggestion, ...props }: Omit<PrinterHeroProps, 'serial'>) {
  const model = usePrinterModel();
  const [readPrint] = useState(createHeroPrintReader);
  const isLoadingNextPrint = model.isLoadingNextPrint || awaitsSuggestion;
  const print = suggestedHeroPrint(suggestion) ?? readPrint({ ...model, isLoadingNextPrint });
  const age = useStatusAge(model);
  const [chosenTab, setChosenTab] = useState<HeroTab>('timeline');
  const { liveStreamUnavailable, canLiveStream, canPhotoOnDemand } = model.actions;
  const isCameraStill = canPhotoOnDemand && !canLiveStream;
  const isSeen = useIsAppSeen() && props.onScreen;
  const context = {
    serial: model.serial,
    printerType: model.deviceInfo.printerTypeInfo?.canonicalId ?? null,
    firmwareVersion: model.firmware.currentVersion,
  };
  // The choice outlives a camera that is off for a while.
  const tab = liveStreamUnavailable ? 'timeline' : chosenTab;
  const camera = useLiveStream(context, {
    isChosen: tab === 'livecam',
    isSeen,
    whyUnmounted: () => (lastActivePrinter.getState().value === context.serial ? 'left_screen' : 'printer_changed'),
  });
  const { live } = camera;
  const stream = live.state === 'streaming' && live.isShown ? live.stream : null;
  const snapshot = useLiveSnapshot({
    stream,
    context,
    printerName: model.deviceInfo.displayName,
    isMidPrint: model.activePrint !== null && model.status.state === 'printing' && model.actions.canTakePhoto,
  });
  useErrorToast(live);
  const photo = usePhotoOnDemand(context, `${print.mode} ${print.guid}`, isCameraStill && isSeen && hasBegun(print));
  return (
    <>
      <PrinterHeroView
        {...props}
        tab={tab}
        onTabChange={setChosenTab}
        camera={camera}
        snapshot={snapshot}
        // Before the printer has been heard there is no reason to tell.
        cameraUnavailable={liveStreamUnavailable && model.isInitialLoading ? 'unsupported' : liveStreamUnavailable}
        print={print}
        times={useHeroTimes(print, model)}
        picture={useHeroPicture(print, photo)}
        standIn={model.deviceInfo.printerTypeInfo?.heroImage ?? null}
        // Only a running print changes by itself.
        age={print.mode === 'printing' ? age : null}
        direction={suggestion?.direction ?? 0}
        hidesFigures={suggestion?.isMoving ?? false}
      />
      {tab === 'livecam' && (stream || snapshot.uri) && <SnapshotControls snapshot={snapshot} />}
    </>
  );
}

/** Each error is told once, and again when it has come back. */
function useErrorToast(live: LiveStreamState): void {
  const { t } = useTranslation();
  const { showToast } = useToast();
  useEffect(() => {
    if (live.state === 'error') showToast({ variant: 'error', message: t(live.message) });
  }, [live, showToast, t]);
}
