import { useContext, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useStore } from 'zustand';

import { useTranslation } from '../../i18n/useTranslation';
import { PrinterModelContext } from '../../printer/model/PrinterModelProvider';
import { FramedButton } from '../../ui/FramedButton';
import { LoadingOverlay } from '../../ui/LoadingOverlay';
import { PageFrame } from '../../ui/page/PageFrame';
import { ProgressiveBlur } from '../../ui/ProgressiveBlur';
import { countFilters, createTimelapseFilters, resetFilters, type TimelapseFilters } from './timelapseFilters';
import { TimelapseList } from './TimelapseList';

/** The films that the current printer has made of its prints. Opened by a link, it waits for the printers. */
export function TimelapsesScreen() {
  const { t } = useTranslation();
  const [filters] = useState(createTimelapseFilters);
  if (!useContext(PrinterModelContext)) {
    return (
      <PageFrame title={t('timelapses.title')}>
        <LoadingOverlay />
      </PageFrame>
    );
  }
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

const styles = StyleSheet.create({ fade: { position: 'absolute', left: 0, right: 0, bottom: 0, height: 94 } });
