import { type RefObject, useState } from 'react';

import { useTranslation } from '../../i18n/useTranslation';
import { toggled } from '../../lib/toggled';
import { FilterTray, type TrayHandle } from '../../ui/popup/FilterTray';
import { SettingsCheckRow } from '../../ui/settings/SettingsCheckRow';
import { SettingsGroup } from '../../ui/settings/SettingsGroup';
import {
  EMPTY_PRINTER_FILTERS,
  type FilterOptionRow,
  NO_GROUP,
  PRINTER_STATUS_OPTIONS,
  type PrinterFilterOptions,
  type PrinterFilters,
  type PrinterStatusOption,
} from './drawerList';

const STATUS_LABELS = {
  printing: 'printersSheet.filterPrinting',
  mine: 'printersSheet.filterMine',
  ready: 'printersSheet.filterReady',
  attention: 'printersSheet.filterAttention',
  error: 'printersSheet.filterError',
  offline: 'printersSheet.filterOffline',
} as const satisfies Record<PrinterStatusOption, string>;

interface PrinterFilterSheetProps {
  sheetRef: RefObject<TrayHandle | null>;
  options: PrinterFilterOptions;
  selected: PrinterFilters;
  onApply: (filters: PrinterFilters) => void;
}

export function PrinterFilterSheet({ sheetRef, options, selected, onApply }: PrinterFilterSheetProps) {
  const { t } = useTranslation();
  const [pending, setPending] = useState(selected);
  const statuses = PRINTER_STATUS_OPTIONS.map((value) => ({ value, label: t(STATUS_LABELS[value]) }));
  const groups = options.groups.map(({ value, label }) => ({
    value,
    label: value === NO_GROUP ? t('printersSheet.filter.noGroup') : label,
  }));
  return (
    <FilterTray
      sheetRef={sheetRef}
      onOpen={() => setPending(selected)}
      onReset={() => setPending(EMPTY_PRINTER_FILTERS)}
      onApply={() => {
        onApply(pending);
        sheetRef.current?.dismiss();
      }}
      testID="printer-filter-tray"
    >
      <FilterSection
        title={t('printersSheet.filter.status')}
        rows={statuses}
        selected={pending.statuses}
        onChange={(chosen) => setPending({ ...pending, statuses: chosen })}
        testIDPrefix="printer-filter-status"
      />
      {(groups.length > 1 || pending.groups.size > 0) && (
        <FilterSection
          title={t('printersSheet.filter.group')}
          rows={groups}
          selected={pending.groups}
          onChange={(chosen) => setPending({ ...pending, groups: chosen })}
          testIDPrefix="printer-filter-group"
        />
      )}
      {(options.materials.length > 1 || pending.materials.size > 0) && (
        <FilterSection
          title={t('printersSheet.filter.material')}
          rows={options.materials}
          selected={pending.materials}
          onChange={(chosen) => setPending({ ...pending, materials: chosen })}
          testIDPrefix="printer-filter-material"
        />
      )}
    </FilterTray>
  );
}

interface FilterSectionProps<Value extends string> {
  title: string;
  rows: readonly (FilterOptionRow & { value: Value })[];
  selected: ReadonlySet<Value>;
  onChange: (selected: ReadonlySet<Value>) => void;
  testIDPrefix: string;
}

function FilterSection<Value extends string>({
  title,
  rows,
  selected,
  onChange,
  testIDPrefix,
}: FilterSectionProps<Value>) {
  return (
    <SettingsGroup title={title}>
      {rows.map(({ value, label }, index) => (
        <SettingsCheckRow
          key={value}
          label={label}
          checked={selected.has(value)}
          onToggle={() => onChange(toggled(selected, value))}
          showSeparator={index < rows.length - 1}
          testID={`${testIDPrefix}-${value}`}
        />
      ))}
    </SettingsGroup>
  );
}
