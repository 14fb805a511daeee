/*
 * Connects the suggestions of the page to the cards, the notice about a blocked start and the
 * confirmation tray. The state lives in `suggestions`: a press on start calls `ask`, the tray is
 * open while there is a `candidate`, and its buttons lead to `confirm` or `forget`. Nothing is
 * started from here directly.
 */
import { View } from 'react-native';

import { useTranslation } from '../../../i18n/useTranslation';
import { StartBlockCard } from '../../../printer/StartBlockCard';
import { usePrinterModel } from '../../../printer/model/PrinterModelProvider';
import { useStartBlockDisplay } from '../../../printer/useStartBlockDisplay';
import { useOpenPrintDetail } from '../../../prints/useOpenPrintDetail';
import { ConfirmationTray } from '../../../ui/popup/ConfirmationTray';
import { SuggestedJobsSection } from './SuggestedJobsSection';
import type { SuggestionsOfPage } from './useSuggestions';

/** The jobs that the printer could do next, and the question before one of them starts. */
export function SuggestedJobs({ suggestions }: { suggestions: SuggestionsOfPage }) {
  const { t } = useTranslation();
  const { serial, actions } = usePrinterModel();
  const openDetails = useOpenPrintDetail();
  const blockOf = useStartBlockDisplay();
  // A non-null `start` outweighs the other flags: the button stays visible, pending and not greyed
  // out, even if `canCommand` or `canStart` turns false meanwhile. The cards are locked during a
  // start and while the tray is asking.
  const { prints, index, start, canStart, candidate, refs, motion } = suggestions;
  // A button that is grey says why.
  const block = actions.canCommand && !canStart && !start ? blockOf({ canStart, reason: 'printerNotReady' }) : null;
  // `collapsable={false}` keeps a native view behind `refs.section`; React Native may otherwise
  // flatten a View that only groups its children.
  return (
    <>
      {block && <StartBlockCard {...block} />}
      <View ref={refs.section} collapsable={false}>
        <SuggestedJobsSection
          prints={prints}
          index={index}
          onIndexChange={suggestions.show}
          onStart={suggestions.ask}
          onDetails={(card) => {
            // The list can be shorter than the card index by the time of the press; without a job
            // guid no details open.
            const jobGuid = prints[card]?.jobGuid;
            if (jobGuid) openDetails({ source: 'nats', serial, jobGuid });
          }}
          showStart={actions.canCommand || start !== null}
          startPending={start !== null}
          startDisabled={!canStart && start === null}
          locked={candidate !== null || start !== null}
          morphing={motion.isMoving}
          activeCardRef={refs.activeCard}
        />
      </View>
      <ConfirmationTray
        visible={candidate !== null}
        type="positive"
        operationName={t('confirmation.startPrint')}
        confirmationText={t('confirmation.startPrintMessage')}
        onConfirm={suggestions.confirm}
        onClose={suggestions.forget}
      />
    </>
  );
}
