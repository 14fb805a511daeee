import { useEffect } from 'react';

import { NATS_BROKER_URL } from '../config';
import { CurrentPrinterContext, useNatsReconnectOnNewPrinter } from '../printer/choice/CurrentPrinter';
import { PrinterModelProvider } from '../printer/model/PrinterModelProvider';
import { usePrinters } from '../printer/choice/printersQuery';
import { canConnectRealtime, connectableModel, printerSupportsRealtime } from '../printer/catalogue/printerTypes';
import type { SkyhubPrinter } from '../skyhub/printers';
import { useCurrentPrinterValue } from '../printer/choice/useCurrentPrinterValue';
import { NatsBrokerProvider } from '../realtime/broker/NatsBrokerProvider';
import { PrinterNatsProvider } from '../realtime/PrinterNatsProvider';
import { RealtimeOutageToast } from '../realtime/broker/RealtimeOutageToast';
import { useSignedIn } from '../session/SignedIn';
import { pushDebugLog } from '../telemetry/appLog';
import { GonePrinterPopup } from './GonePrinterPopup';
import { createRouteStack } from './navigation/createRouteStack';
import { ROUTES } from './navigation/routes';
import { useAppearanceSync } from './useAppearanceSync';

const PrintersStack = createRouteStack(ROUTES);

/**
 * The signed-in navigator with what its screens read. The broker and the realtime printer come and go as the printers
 * load and change, but their providers keep their place around the navigator: with another printer only that starts anew
 * which belongs to it.
 */
export function PrintersStackScreen() {
  const { username } = useSignedIn().user;
  const { data: allPrinters } = usePrinters();
  const { value, visibleCount } = useCurrentPrinterValue();
  const { currentPrinter } = value;
  const needsBroker = NATS_BROKER_URL !== '' && (allPrinters?.length ?? 0) > 0;
  const model = connectableModel(currentPrinter);
  useRealtimeGateLine(currentPrinter, visibleCount);
  useAppearanceSync(value);

  return (
    <CurrentPrinterContext.Provider value={value}>
      <NatsBrokerProvider brokerUrl={needsBroker ? NATS_BROKER_URL : ''} username={username}>
        {needsBroker && <BrokerCompanions />}
        <PrinterNatsProvider serial={model && currentPrinter ? currentPrinter.serial : null} model={model}>
          <PrinterModelProvider>
            <PrintersStack />
            <GonePrinterPopup />
          </PrinterModelProvider>
        </PrinterNatsProvider>
      </NatsBrokerProvider>
    </CurrentPrinterContext.Provider>
  );
}

function BrokerCompanions() {
  useNatsReconnectOnNewPrinter();
  return <RealtimeOutageToast />;
}

/** One line in the debug log that tells why a printer is or is not shown live. */
function useRealtimeGateLine(printer: SkyhubPrinter | undefined, visibleCount: number | undefined) {
  const serial = printer?.serial ?? 'none';
  const machineTypeId = printer?.machine_type_id ?? 'none';
  const supportsRealtime = printerSupportsRealtime(printer);
  const isConnectable = canConnectRealtime(printer);
  useEffect(() => {
    const facts = {
      serial,
      machine_type_id: machineTypeId,
      supportsRealtime,
      brokerUrl: NATS_BROKER_URL || '(empty)',
      printers: visibleCount ?? 'unknown',
      supportsNats: isConnectable,
    };
    const line = Object.entries(facts)
      .map(([name, value]) => `${name}=${value}`)
      .join(' ');
    pushDebugLog(isConnectable ? 'log' : 'warn', 'NATS-GATE', line);
  }, [serial, machineTypeId, supportsRealtime, isConnectable, visibleCount]);
}
