/*
 * Chooses between the films and a stand-by page, by whether a printer model is provided. The films
 * need that model, so they are mounted only below it. One filter store is made for each mount of
 * the film page and shared by the list, its tools and the reset button, which talk to each other
 * through it alone.
 */
import { useContext, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';

import { useTranslation } from '../../i18n/useTranslation';
import { useCurrentPrinterCtx } from '../../printer/choice/CurrentPrinter';
import { PrinterModelContext } from '../../printer/model/PrinterModelProvider';
import { EmptyState } from '../../ui/EmptyState';
import { FailedState } from '../../ui/FailedState';
import { FramedButton } from '../../ui/FramedButton';
import { Icon } from '../../ui/Icon';
import { LoadingOverlay } from '../../ui/LoadingOverlay';
import { PageFrame } from '../../ui/page/PageFrame';
import { ProgressiveBlur } from '../../ui/ProgressiveBlur';
import { countFilters, createTimelapseFilters, resetFilters, type TimelapseFilters } from './timelapseFilters';
import { TimelapseList } from './TimelapseList';

/** The films that the current printer has made of its prints. */
export function TimelapsesScreen() {
  // When the model arrives later, the stand-by page is replaced by the film page, which then
  // starts with fresh filters.
  return useContext(PrinterModelContext) ? <Timelapses /> : <WithoutPrinter />;
}

/** A link opens the screen before the printers are known, and also when there is none. */
function WithoutPrinter() {
  const { t } = useTranslation();
  const { currentPrinter, isLoading, storageLoading, error, refetch } = useCurrentPrinterCtx();
  // A current printer without a model is still on its way, so that also counts as waiting. Waiting
  // goes before an error: the retry button shows only when neither flag is set and no printer is
  // chosen.
  const isPending = isLoading || storageLoading || currentPrinter !== undefined;
  return (
    <PageFrame title={t('timelapses.title')} backTestID="timelapses-back-button">
      {isPending ? (
        <LoadingOverlay />
      ) : (
        <View style={styles.centre}>
          {error ? (
            <FailedState onRetry={() => void refetch()} name="timelapses" />
          ) : (
            <EmptyState icon={Icon.Printer} title={t('printersSheet.noPrintersFound')} />
          )}
        </View>
      )}
    </PageFrame>
  );
}

function Timelapses() {
  const { t } = useTranslation();
  // Passed as a function, so React calls it on the first render only. A store made anew on each
  // render would lose what the user has typed and chosen.
  const [filters] = useState(createTimelapseFilters);
  return (
    <PageFrame
      title={t('timelapses.title')}
      backTestID="timelapses-back-button"
      actions={<ResetButton filters={filters} />}
      testID="timelapses-screen"
    >
      <TimelapseList filters={filters} />
      <ProgressiveBlur side="bottom" pointerEvents="none" style={styles.fade} />
    </PageFrame>
  );
}

function ResetButton({ filters }: { filters: TimelapseFilters }) {
  const { t } = useTranslation();
  // Counts kinds of filters, not values: a search text with two chosen outcomes gives 2. As the
  // selector returns a number, typing on from "ow" to "owl" leaves it at 1 and does not render the
  // button again.
  const count = useStore(filters, countFilters);
  if (count === 0) return null;
  return (
    <FramedButton
      label={t('timelapses.filter.resetCount', { count })}
      variant="brand"
      shape="compact"
      onPress={() => resetFilters(filters)}
      testID="timelapses-reset-button"
    />
  );
}

const styles = StyleSheet.create({
  centre: { flex: 1, justifyContent: 'center' },
  fade: { position: 'absolute', left: 0, right: 0, bottom: 0, height: 94 },
});
