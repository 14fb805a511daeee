import { type RouteProp, useIsFocused, useNavigation, useRoute } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useCurrentPrinterCtx } from '../../printer/choice/CurrentPrinter';
import { finishJourneys } from '../../telemetry/screenLoad';
import { useThemeColors } from '../../ui/theme/themeStore';
import { PrinterAppBar } from './PrinterAppBar';
import { PrinterEmptyView } from './PrinterEmptyView';
import { PrinterErrorView } from './PrinterErrorView';
import { PrinterLoadingView } from './PrinterLoadingView';
import { PrinterViewPage } from './PrinterViewPage';

type HomeRoute = RouteProp<Pick<ReactNavigation.RootParamList, 'Home'>, 'Home'>;

/** The home of the app: the current printer, or why there is none to show. */
export function PrinterViewScreen() {
  return (
    <>
      <RouteParams />
      <PrinterOrReason />
    </>
  );
}

function PrinterOrReason() {
  const { currentPrinter, isLoading, storageLoading, error, refetch } = useCurrentPrinterCtx();
  const isPending = isLoading || storageLoading;

  useEffect(() => {
    if (isPending || currentPrinter) return;
    if (error) {
      console.warn('[PrinterViewScreen] printers fetch error:', error.message);
      finishJourneys('printers_error', 'failed');
    } else {
      finishJourneys('no_printers', 'empty');
    }
  }, [isPending, currentPrinter, error]);

  if (isPending) return <PrinterLoadingView />;
  // A list that could not be loaded anew still shows its printer, which may be at work.
  if (currentPrinter) return <PrinterView serial={currentPrinter.serial} />;
  return error ? <PrinterErrorView onRetry={() => void refetch()} /> : <PrinterEmptyView onRetry={refetch} />;
}

function PrinterView({ serial }: { serial: string }) {
  const navigation = useNavigation();
  const isFocused = useIsFocused();
  const { background } = useThemeColors();
  return (
    <View style={[styles.screen, { backgroundColor: background }]} testID="printer-view-screen">
      <PrinterAppBar
        onPrinterNamePress={() => navigation.navigate('PrintersList')}
        onAccountPress={() => navigation.navigate('Profile')}
      />
      <PrinterViewPage serial={serial} onScreen={isFocused} />
    </View>
  );
}

/** Follows what a link asks for, once: each parameter goes as soon as it is applied. Draws nothing. */
function RouteParams() {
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

  useEffect(() => {
    if (!serial) return;
    selectPrinter(serial);
    navigation.setParams({ serial: undefined });
  }, [serial, selectPrinter, navigation]);
  return null;
}

const styles = StyleSheet.create({ screen: { flex: 1, overflow: 'hidden' } });
