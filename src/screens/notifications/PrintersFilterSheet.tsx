import { type RefObject, useState } from 'react';

import { useTranslation } from '../../i18n/useTranslation';
import { toggled } from '../../lib/toggled';
import { usePrinterLabels, useVisiblePrinters } from '../../printer/choice/printersQuery';
import { FilterTray, type TrayHandle } from '../../ui/popup/FilterTray';
import { SettingsCheckRow } from '../../ui/settings/SettingsCheckRow';
import { SettingsEmptyText } from '../../ui/settings/SettingsEmptyText';
import { SettingsGroup } from '../../ui/settings/SettingsGroup';

interface PrintersFilterSheetProps {
  sheetRef: RefObject<TrayHandle | null>;
  selected: ReadonlySet<string>;
  onApply: (serials: ReadonlySet<string>) => void;
}

const NONE: ReadonlySet<string> = new Set();

/** Chooses the printers whose notifications are listed. */
export function PrintersFilterSheet({ sheetRef, selected, onApply }: PrintersFilterSheetProps) {
  const { t } = useTranslation();
  const { data: printers, isError } = useVisiblePrinters();
  const label = usePrinterLabels();
  const [pending, setPending] = useState(selected);
  const unknown = isError ? 'printerView.somethingWentWrong' : 'printerView.loading';

  return (
    <FilterTray
      sheetRef={sheetRef}
      onOpen={() => setPending(selected)}
      onReset={() => setPending(NONE)}
      onApply={() => {
        onApply(pending);
        sheetRef.current?.dismiss();
      }}
      testID="notif-filter-tray"
    >
      <SettingsGroup title={t('notifications.filterPrinters')}>
        {printers?.map((printer, index) => (
          <SettingsCheckRow
            key={printer.serial}
            label={label(printer.serial)}
            checked={pending.has(printer.serial)}
            onToggle={() => setPending(toggled(pending, printer.serial))}
            showSeparator={index < printers.length - 1}
            testID={`notif-filter-printer-${printer.serial}`}
          />
        ))}
        {!printers?.length && <SettingsEmptyText text={t(printers ? 'printersSheet.noPrintersFound' : unknown)} />}
      </SettingsGroup>
    </FilterTray>
  );
}
