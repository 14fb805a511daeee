/*
 * Shows the next job in the queue with its start button and, above it, the reason why it can't
 * start or a warning about it. The job and its permissions come from the printer model; a press on
 * start hands the job's two ids to the page's commands, and a press on details opens them without
 * the picture.
 */
import { StartBlockCard } from '../../printer/StartBlockCard';
import { usePrinterModel } from '../../printer/model/PrinterModelProvider';
import { useStartBlockDisplay } from '../../printer/useStartBlockDisplay';
import { useOpenPrintDetail } from '../../prints/useOpenPrintDetail';
import { NextInQueueCard } from './cards/NextInQueueCard';
import type { PrintCommands } from './usePrintCommands';

/** The job at the head of the queue, once no other print has the place. One that has ended keeps it until it is removed. */
export function NextPrint({ commands }: { commands: PrintCommands }) {
  const { nextPrint, activePrint, status, actions, serial } = usePrinterModel();
  const openDetails = useOpenPrintDetail();
  const blockOf = useStartBlockDisplay();
  if (!nextPrint || activePrint || status.state === 'finished') return null;

  const { jobGuid, queueItemGuid, canStart, startBlockReason: reason, startBlockWarning: warning } = nextPrint;
  // May come back empty, and then no card stands above the job. A warning can be shown for a job
  // that may still start: the button is disabled only where canStart is exactly false, so an
  // unknown value leaves it to the printer's general readiness for commands.
  const block = blockOf({ canStart, reason, warning, materialMismatch: nextPrint.materialMismatch });
  return (
    <>
      {block && <StartBlockCard {...block} />}
      <NextInQueueCard
        printName={nextPrint.name}
        material={nextPrint.material}
        quantityMl={nextPrint.quantityMl}
        userDisplayName={nextPrint.userDisplayName}
        username={nextPrint.username}
        layerThicknessMm={nextPrint.layerThicknessMm}
        totalDurationMs={nextPrint.totalDurationMs}
        modelsCount={nextPrint.modelsCount}
        printSettingsName={nextPrint.printSettingsName}
        showStart
        startPending={commands.startPending}
        startDisabled={!actions.canCommand || canStart === false}
        onStartPress={() => commands.startNext({ jobGuid, queueItemGuid })}
        onJobDetailsPress={() =>
          openDetails({ source: 'nats', serial, jobGuid, ...(queueItemGuid && { queueItemGuid }), hideHero: true })
        }
      />
    </>
  );
}
