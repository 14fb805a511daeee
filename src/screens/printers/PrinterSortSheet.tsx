import type { RefObject } from 'react';

import { useTranslation } from '../../i18n/useTranslation';
import { ChoiceTray } from '../../ui/popup/ChoiceTray';
import type { TrayHandle } from '../../ui/popup/FilterTray';
import { PRINTER_SORT_DEFAULT, PRINTER_SORT_OPTIONS, type PrinterSort } from './drawerList';

export const PRINTER_SORT_LABELS = {
  name: 'printersSheet.sort.name',
  lastUsed: 'printersSheet.sort.lastUsed',
} as const satisfies Record<PrinterSort, string>;

interface PrinterSortSheetProps {
  sheetRef: RefObject<TrayHandle | null>;
  sort: PrinterSort;
  onApply: (sort: PrinterSort) => void;
}

export function PrinterSortSheet({ sheetRef, sort, onApply }: PrinterSortSheetProps) {
  const { t } = useTranslation();
  return (
    <ChoiceTray
      sheetRef={sheetRef}
      title={t('printersSheet.sort.title')}
      options={PRINTER_SORT_OPTIONS.map((value) => ({ value, label: t(PRINTER_SORT_LABELS[value]) }))}
      current={sort}
      onSelect={onApply}
      resetTo={PRINTER_SORT_DEFAULT}
      testID="printer-sort-tray"
      rowTestID="printer-sort"
    />
  );
}
