import { useEffect, useMemo, useState } from 'react';
import { useShallow } from 'zustand/react/shallow';

import { useClock } from '../../platform/clock';
import { createNatsDataStore, type NatsDataState } from '../../realtime/broadcasts/dataStore';
import { useNatsBrokerHealth } from '../../realtime/broker/NatsBrokerProvider';
import { usePrinterRealtime } from '../../realtime/PrinterNatsProvider';
import { normalizeSerial } from '../../realtime/services/subjects';
import { useBroadcastWaitExpired, useHasNoNetwork, useNatsData } from '../../realtime/broadcasts/useNatsData';
import { isNatsConnectBlocked } from '../brokerReachability';
import { vanguardEditionFor } from '../catalogue/colourways';
import { rememberPrinterAlias, useFormerPrinterAlias } from '../choice/printerAliases';
import { rememberPrinterEdition } from '../choice/printerEditions';
import { seenPrints } from './latestPrint';
import { createPrinterModelBuilder, type PrinterModel, type PrinterRealtimeData } from './printerModel';
import { computeLiveness, computeOfflineCause } from './printerModelDerivations';
import { printerLabel, usePrinters } from '../choice/printersQuery';
import { clearPrintTransition, usePrintTransition } from '../commands/printTransitions';
import { useNatsReachability } from '../useNatsReachability';

const LOADING_LIMIT_MS = 15_000;

const NO_DATA = createNatsDataStore().getState();

/** An empty serial stands for no printer and gives the model of one of which nothing is known. */
export function usePrinter(serial: string): PrinterModel {
  const { data: printers, dataUpdatedAt: printerLoadedAt, refetch: askForPrinters } = usePrinters();
  const printer = printers?.find((candidate) => candidate.serial === serial) ?? null;
  const transition = usePrintTransition(serial);

  const realtime = usePrinterRealtime();
  const heard = useNatsData(useShallow(modelData));
  // Never another printer's data: what is shown here decides which print is aborted.
  const link = realtime?.natsSerial === normalizeSerial(serial) ? realtime : null;
  const data = link ? heard : NO_DATA;

  const formerAlias = useFormerPrinterAlias(serial);

  const [build] = useState(() => createPrinterModelBuilder(Date.now, seenPrints));
  const { model, isTransitionDone } = build({
    serial,
    printer,
    printerLoadedAt,
    data,
    link,
    transition,
    formerAlias,
  });

  const doneTransitionId = isTransitionDone ? transition?.id : undefined;
  useEffect(() => {
    if (doneTransitionId !== undefined) clearPrintTransition(serial, doneTransitionId);
  }, [serial, doneTransitionId]);

  // The list is an hour old at times, and the printer may have been taken from the user since.
  const accessDenied = useNatsData((state) => state.accessDenied) && link !== null;
  useEffect(() => {
    if (accessDenied) void askForPrinters({ cancelRefetch: false });
  }, [accessDenied, askForPrinters]);

  const alias = data.deviceInfo?.deviceAlias;
  const nameInList = printer && printerLabel(printer, null);
  useEffect(() => {
    if (alias === undefined || !rememberPrinterAlias(serial, alias)) return;
    // Another printer may have its old name now.
    if (alias !== nameInList) void askForPrinters({ cancelRefetch: false });
  }, [serial, alias, nameInList, askForPrinters]);

  const { appearance } = model;
  useEffect(() => {
    if (appearance) rememberPrinterEdition(serial, vanguardEditionFor(appearance));
  }, [serial, appearance]);

  // a printer that falls silent sends no event that would say so
  useClock((now) => computeLiveness(model.source, model.lastUpdatedAt, now));
  const isInitialLoading = useLimitedLoading(serial, model.isInitialLoading);
  const isLoadingPhysicalStatus = useLimitedWait(serial, model.isLoadingPhysicalStatus);
  const isLoadingFinishedPrint = useLimitedWait(serial, model.isLoadingFinishedPrint);
  const isLoadingNextPrint = useLimitedWait(serial, model.isLoadingNextPrint);
  const offlineCause = useOfflineCause(model, accessDenied);
  return useMemo(
    () => ({
      ...model,
      isInitialLoading,
      isLoadingPhysicalStatus,
      isLoadingFinishedPrint,
      isLoadingNextPrint,
      offlineCause,
    }),
    [model, isInitialLoading, isLoadingPhysicalStatus, isLoadingFinishedPrint, isLoadingNextPrint, offlineCause],
  );
}

function modelData(state: NatsDataState): PrinterRealtimeData {
  const { jobDownloads: _downloads, favoriteJobGuids: _favorites, connectionState: _connection, ...data } = state;
  return data;
}

/** A printer that does not answer is shown as it is after a while, not as loading for ever. */
function useLimitedLoading(serial: string, isLoading: boolean): boolean {
  const [expiredFor, setExpiredFor] = useState<string | null>(null);
  const isInVain = useHasNoNetwork();
  useEffect(() => {
    if (!isLoading) return undefined;
    const timer = setTimeout(() => setExpiredFor(serial), LOADING_LIMIT_MS);
    return () => clearTimeout(timer);
  }, [serial, isLoading]);
  return isLoading && !isInVain && expiredFor !== serial;
}

/** Not every printer sends each broadcast. */
function useLimitedWait(serial: string, isWaiting: boolean): boolean {
  return !useBroadcastWaitExpired(isWaiting, serial, LOADING_LIMIT_MS) && isWaiting;
}

function useOfflineCause({ serial, source, status }: PrinterModel, accessDenied: boolean) {
  const isProbing = serial !== '' && source !== 'skyhub' && status.state === 'offline';
  const reachability = useNatsReachability(serial, isProbing);
  const health = useNatsBrokerHealth();
  // What is known by REST was said when the cloud was reached. A link that comes back within seconds changes nothing.
  const isCloudReached =
    !accessDenied &&
    (source === 'skyhub' || health.state === 'connected' || (health.everConnected && !health.isRealtimeUnavailable));
  return computeOfflineCause(
    status.state,
    reachability?.kind === 'blocked',
    isNatsConnectBlocked(health),
    isCloudReached,
  );
}
