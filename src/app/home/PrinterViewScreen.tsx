import { type RouteProp, useNavigation, useRoute } from '@react-navigation/native';
import { useEffect, useState } from 'react';

import { useCurrentPrinterCtx } from '../../printer/choice/CurrentPrinter';
import { useVisiblePrinters } from '../../printer/choice/printersQuery';
import { PrinterEmptyView } from '../../screens/printer/PrinterEmptyView';
import { PrinterErrorView } from '../../screens/printer/PrinterErrorView';
import { PrinterLoadingView } from '../../screens/printer/PrinterLoadingView';
import { finishJourneys } from '../../telemetry/screenLoad';
import { closeWindows } from '../../ui/popup/screenCovers';
import { MainTabsView } from './MainTabsView';
import { type HomePlace, useHomePlace } from './useHomePlace';

type HomeRoute = RouteProp<Pick<ReactNavigation.RootParamList, 'Home'>, 'Home'>;

/** The home of the app: the current printer, or why there is none to show. */
export function PrinterViewScreen() {
  const place = useHomePlace(useCurrentPrinterCtx().currentPrinter?.serial);
  return (
    <>
      <RouteParams showPrinter={place.showPrinter} />
      <PrinterOrReason place={place} />
    </>
  );
}

function PrinterOrReason({ place }: { place: HomePlace }) {
  const { currentPrinter, isLoading, storageLoading, error, refetch } = useCurrentPrinterCtx();
  const isPending = isLoading || storageLoading;
  const waitsForNetwork = useVisiblePrinters().fetchStatus === 'paused' && isLoading;

  useEffect(() => {
    if (isPending || currentPrinter) return;
    if (error) {
      console.warn('[PrinterViewScreen] printers fetch error:', error.message);
      finishJourneys('printers_error', 'failed');
    } else {
      finishJourneys('no_printers', 'empty');
    }
  }, [isPending, currentPrinter, error]);

  if (isPending) return waitsForNetwork ? <PrinterErrorView /> : <PrinterLoadingView />;
  // A list that could not be loaded anew still shows its printer, which may be at work.
  if (currentPrinter) return <MainTabsView serial={currentPrinter.serial} place={place} />;
  return error ? <PrinterErrorView onRetry={() => void refetch()} /> : <PrinterEmptyView />;
}

/** Follows what a link asks for, once: each parameter goes as soon as it is applied. Draws nothing. */
function RouteParams({ showPrinter }: Pick<HomePlace, 'showPrinter'>) {
  const navigation = useNavigation();
  const { params } = useRoute<HomeRoute>();
  const { selectPrinter, setPairPrinterSerial } = useCurrentPrinterCtx();
  // A new navigator stores its first state after the effects of its first screen, and would bring the parameters back.
  const [isNavigatorReady, setIsNavigatorReady] = useState(false);
  // oxlint-disable-next-line react/set-state-in-effect -- the second render is the point
  useEffect(() => setIsNavigatorReady(true), []);
  const { serial, pairPrinterSerial } = (isNavigatorReady && params) || {};

  useEffect(() => {
    if (!pairPrinterSerial) return;
    setPairPrinterSerial(pairPrinterSerial);
    navigation.setParams({ pairPrinterSerial: undefined });
  }, [pairPrinterSerial, setPairPrinterSerial, navigation]);

  const { data: printers, isFetching } = useVisiblePrinters();
  const isKnown = printers?.some((printer) => printer.serial === serial) ?? false;
  // a new one may be missing in a list that is old
  const isDecided = isKnown || (printers !== undefined && !isFetching);
  useEffect(() => {
    if (!serial || !isDecided) return;
    navigation.setParams({ serial: undefined });
    if (isKnown) {
      closeWindows(); // opened since the link, while the list was on its way
      selectPrinter(serial);
      showPrinter();
    } else {
      // never another printer than the one that was meant
      navigation.navigate('Notifications');
    }
  }, [serial, isDecided, isKnown, selectPrinter, showPrinter, navigation]);
  return null;
}
