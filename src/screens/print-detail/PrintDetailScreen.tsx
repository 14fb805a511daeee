/*
 * Chooses the source for one print from the route's parameters. A route marked `skyhub` goes
 * straight to the service; otherwise the printer must be in the user's list, be the current one
 * and be able to connect. Failing that, the service is asked if a run is known, and a notice is
 * shown if not.
 */
import { type RouteProp, useRoute } from '@react-navigation/native';

import { useTranslation } from '../../i18n/useTranslation';
import { canConnectRealtime } from '../../printer/catalogue/printerTypes';
import { useCurrentPrinterCtx } from '../../printer/choice/CurrentPrinter';
import { usePrinters } from '../../printer/choice/printersQuery';
import { PrintDetailNats } from './PrintDetailNats';
import { PrintDetailNotice } from './PrintDetailNotice';
import { PrintDetailSkeleton } from './PrintDetailSkeleton';
import { PrintDetailSkyhub } from './PrintDetailSkyhub';

type Route = RouteProp<Pick<ReactNavigation.RootParamList, 'PrintDetail'>, 'PrintDetail'>;

/**
 * One print. The current printer tells of its own itself, and takes commands for them; of every other print the service
 * has a record.
 */
export function PrintDetailScreen() {
  const { params } = useRoute<Route>();
  const { t } = useTranslation();
  const { data: printers, isPending, fetchStatus } = usePrinters();
  const { currentPrinter, storageLoading } = useCurrentPrinterCtx();
  const { printRunGuid, hideHero = false } = params;
  const showHero = !hideHero;

  if (params.source === 'skyhub') {
    return <PrintDetailSkyhub key={printRunGuid} printRunGuid={printRunGuid ?? ''} showHero={showHero} />;
  }
  const { jobGuid, serial, queueItemGuid } = params;
  // A paused fetch has no network and may stay pending for long, so it falls through instead of
  // holding the skeleton.
  if ((isPending && fetchStatus !== 'paused') || storageLoading) return <PrintDetailSkeleton showHero={showHero} />;
  const printer = printers?.find((candidate) => candidate.serial === serial);
  if (printer && serial === currentPrinter?.serial && canConnectRealtime(printer)) {
    const print = { jobGuid, printGuid: printRunGuid ?? null, queueItemGuid };
    // Another job, run or entry gives another key and so a fresh component, which keeps state such
    // as a deletion under way from carrying over. Absent parts enter as text: `job-1 undefined
    // undefined`.
    const key = `${jobGuid} ${printRunGuid} ${queueItemGuid}`;
    return <PrintDetailNats key={key} {...print} printer={printer} showHero={showHero} />;
  }
  // A printer that the user does not have will tell him nothing later either.
  const withoutRecord = t(printers && !printer ? 'printDetail.gone' : 'printDetail.unavailableOffline');
  // Without a run there is nothing to ask the service for.
  if (!printRunGuid) return <PrintDetailNotice text={withoutRecord} testID="print-detail-offline" />;
  return (
    <PrintDetailSkyhub
      key={printRunGuid}
      printRunGuid={printRunGuid}
      showHero={showHero}
      withoutRecord={withoutRecord}
    />
  );
}
