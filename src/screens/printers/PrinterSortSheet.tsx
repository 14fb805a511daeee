import { type RefObject, useState } from 'react';

import { useTranslation } from '../../i18n/useTranslation';
import { FilterTray, type TrayHandle } from '../../ui/popup/FilterTray';
import { SettingsCheckRow } from '../../ui/settings/SettingsCheckRow';
import { SettingsGroup } from '../../ui/settings/SettingsGroup';
import { PRINTER_SORT_DEFAULT, PRINTER_SORT_OPTIONS, type PrinterSort } from './drawerList';

export const PRINTER_SORT_LABELS = {
  name: 'printersSheet.sort.name',
  lastUsed: 'printersSheet.sort.lastUsed',
} as const satisfies Record<PrinterSort, string>;

const TRAY_HEIGHT = 398;

interface PrinterSortSheetProps {
  sheetRef: RefObject<TrayHandle | null>;
  sort: PrinterSort;
  onApply: (sort: PrinterSort) => void;
}

export function PrinterSortSheet({ sheetRef, sort, onApply }: PrinterSortSheetProps) {
  const { t } = useTranslation();
  const [pending, setPending] = useState(sort);
  return (
    <FilterTray
      sheetRef={sheetRef}
      height={TRAY_HEIGHT}
      onOpen={() => setPending(sort)}
      onReset={() => setPending(PRINTER_SORT_DEFAULT)}
      onApply={() => {
        onApply(pending);
        sheetRef.current?.dismiss();
      }}
      testID="printer-sort-tray"
    >
      <SettingsGroup title={t('printersSheet.sort.title')}>
        {PRINTER_SORT_OPTIONS.map((option, index) => (
          <SettingsCheckRow
            key={option}
            control="radio"
            label={t(PRINTER_SORT_LABELS[option])}
            checked={option === pending}
            onToggle={() => setPending(option)}
            showSeparator={index < PRINTER_SORT_OPTIONS.length - 1}
            testID={`printer-sort-${option}`}
          />
        ))}
      </SettingsGroup>
    </FilterTray>
  );
}
