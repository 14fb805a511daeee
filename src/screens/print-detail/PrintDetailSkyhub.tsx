import { useIsFocused } from '@react-navigation/native';
import { useEffect } from 'react';

import { useTranslation } from '../../i18n/useTranslation';
import { errorText } from '../../lib/errorText';
import { useAge } from '../../platform/clock';
import { getPrinterTypeInfo, printerIsToldByRecord } from '../../printer/catalogue/printerTypes';
import { usePrinterLabels, usePrinters } from '../../printer/choice/printersQuery';
import { normalizeStatusFromSkyhub, skyhubSuccessVote } from '../../printer/model/normalizeSkyhub';
import { restPrinterLoadContext } from '../../printer/printerLoadContext';
import { mediaPhase } from '../../printer/useRealtimeScreenLoad';
import { useGroups } from '../../skyhub/groups';
import type { SkyhubPrinter } from '../../skyhub/printers';
import { isRunOver, PRINTS_KEY, usePrint } from '../../skyhub/prints';
import { httpLog } from '../../telemetry/appLog';
import { GROUPS_REQUEST, PRINTERS_REQUEST, useScreenLoad } from '../../telemetry/screenLoad';
import { FramedButton } from '../../ui/FramedButton';
import { useGoBack } from '../../ui/useGoBack';
import { computePrintInfoVisibility, fromSkyhub } from './printDetailData';
import { PrintDetailNotice } from './PrintDetailNotice';
import { PrintDetailSkeleton } from './PrintDetailSkeleton';
import { PrintDetailView } from './PrintDetailView';
import { SkyhubHero } from './SkyhubHero';

const LOAD_PHASES = {
  record: [{ kind: 'rest' as const, key: PRINTS_KEY[0] }, PRINTERS_REQUEST, GROUPS_REQUEST],
  hero_media: mediaPhase(),
};

interface PrintDetailSkyhubProps {
  printRunGuid: string;
  showHero: boolean;
  /** What to say when the service has no such record, where the printer itself may still have the print. */
  withoutRecord?: string;
}

/** A print as the service remembers it. Nothing can be asked of its printer from here. */
export function PrintDetailSkyhub({ printRunGuid, showHero, withoutRecord }: PrintDetailSkyhubProps) {
  const { t } = useTranslation();
  const goBack = useGoBack();
  const isFocused = useIsFocused();
  const { data: run, dataUpdatedAt, error, isFetching, fetchStatus, refetch } = usePrint(printRunGuid, isFocused);
  const isGone = run === null || printRunGuid === '';
  const { data: groups } = useGroups();
  const { data: printers, dataUpdatedAt: listedAt } = usePrinters();
  const printer = printers?.find(({ serial }) => serial === run?.printer);
  const label = usePrinterLabels();
  // A print that goes on is asked for more often than every minute: older figures are not those of now.
  const toldAt = run && !isRunOver(run) ? (lastWordOf(printer, listedAt) ?? dataUpdatedAt) : null;
  const isOld = Boolean(useAge(toldAt));

  useScreenLoad('print_detail', {
    active: isFocused,
    ready: Boolean(run) && !isFetching,
    failReason: isGone || (error && !run) ? 'print_failed' : null,
    cachedContent: Boolean(run),
    phases: LOAD_PHASES,
    context: restPrinterLoadContext(run?.printer, printers),
  });
  useFailureLine(printRunGuid, run ? null : error, isGone);

  if (isGone) return <PrintDetailNotice text={withoutRecord ?? t('printDetail.gone')} testID="print-detail-missing" />;
  // What is known stays, whatever becomes of a later request.
  if (!run && error) {
    return (
      <PrintDetailNotice
        text={t('printDetail.errorTitle')}
        onRetry={() => void refetch()}
        isRetrying={isFetching}
        testID="print-detail-error"
      >
        <FramedButton
          label={t('printDetail.back')}
          shape="pill"
          effect="steps"
          onPress={goBack}
          testID="print-detail-leave"
        />
      </PrintDetailNotice>
    );
  }
  if (!run) {
    // It comes by itself as soon as there is a network.
    const isOffline = fetchStatus === 'paused';
    if (isOffline) return <PrintDetailNotice text={t('toasts.noInternet')} testID="print-detail-waiting" />;
    return <PrintDetailSkeleton showHero={showHero} />;
  }
  const printerType = getPrinterTypeInfo(printer?.machine_type_id);
  const record = fromSkyhub(run, t);
  // The record has the serial only, by which nobody knows his printer.
  const data = { ...record, printer: record.printer && label(record.printer) };
  return (
    <PrintDetailView
      data={data}
      hero={
        showHero && (
          <SkyhubHero
            data={data}
            mediaContext={{
              serial: run.printer ?? '',
              printerType: printerType?.canonicalId ?? null,
              transport: 'skyhub',
            }}
            hasCoarseRemainingTime={printerType?.hasCoarseRemainingTime}
            toldAt={isOld && toldAt ? new Date(toldAt) : null}
            onRetry={refetch}
          />
        )
      }
      vote={{
        serial: run.printer ?? '',
        printRunGuid: run.guid,
        source: 'skyhub',
        serverVote: skyhubSuccessVote(run),
      }}
      {...computePrintInfoVisibility(groups, run.group?.id)}
    />
  );
}

/** When a printer was last heard that the service cannot reach: what it has of the print is from then. */
function lastWordOf(printer: SkyhubPrinter | undefined, listedAt: number): number | null {
  if (!printer || !printerIsToldByRecord(printer) || normalizeStatusFromSkyhub(printer, listedAt)?.online) return null;
  return Date.parse(printer.printer_status?.last_pinged_at ?? '') || null;
}

function useFailureLine(printRunGuid: string, error: Error | null, isGone: boolean) {
  const reason = isGone ? 'no print data returned' : error && `fetch error: ${errorText(error)}`;
  useEffect(() => {
    if (reason) httpLog.warn(`[PrintDetailSkyhub] Showing error view — ${reason}`, { printRunGuid });
  }, [reason, printRunGuid]);
}
