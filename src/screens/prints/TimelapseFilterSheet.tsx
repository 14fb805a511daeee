/*
 * Lets the user tick outcomes in a tray, on a draft that the list does not see until it is
 * applied. Opening the tray copies the applied set into the draft, ticking and resetting change
 * the draft alone, and applying hands it to the caller and closes the tray. The caller owns the
 * applied set.
 */
import { type RefObject, useState } from 'react';

import { useTranslation } from '../../i18n/useTranslation';
import { toggled } from '../../lib/toggled';
import type { PrintResult } from '../../printer/model/normalizedStatus';
import { FilterTray, type TrayHandle } from '../../ui/popup/FilterTray';
import { SettingsCheckRow } from '../../ui/settings/SettingsCheckRow';
import { SettingsGroup } from '../../ui/settings/SettingsGroup';

export const OUTCOME_I18N = {
  successful: 'timelapses.filter.successful',
  completed: 'timelapses.filter.completed',
  failed: 'timelapses.filter.failed',
  aborted: 'timelapses.filter.aborted',
} as const satisfies Record<PrintResult, string>;

/**
 * The order of the keys above is the order of the rows in the tray.
 */
const OUTCOMES = Object.keys(OUTCOME_I18N) as PrintResult[];

interface TimelapseFilterSheetProps {
  sheetRef: RefObject<TrayHandle | null>;
  selected: ReadonlySet<PrintResult>;
  onApply: (outcomes: ReadonlySet<PrintResult>) => void;
}

/** Asks which endings of a print the list shall show. */
export function TimelapseFilterSheet({ sheetRef, selected, onApply }: TimelapseFilterSheetProps) {
  const { t } = useTranslation();
  // useState reads `selected` only on the first render, so `onOpen` has to copy it again.
  // Otherwise ticks from a tray closed without applying would still be there.
  const [pending, setPending] = useState(selected);

  return (
    <FilterTray
      sheetRef={sheetRef}
      height={501}
      onOpen={() => setPending(selected)}
      onReset={() => setPending(new Set())}
      onApply={() => {
        onApply(pending);
        sheetRef.current?.dismiss();
      }}
      testID="timelapse-outcome-tray"
    >
      <SettingsGroup title={t('timelapses.filter.outcome')}>
        {OUTCOMES.map((outcome, index) => (
          <SettingsCheckRow
            key={outcome}
            label={t(OUTCOME_I18N[outcome])}
            checked={pending.has(outcome)}
            onToggle={() => setPending(toggled(pending, outcome))}
            showSeparator={index < OUTCOMES.length - 1}
            testID={`timelapse-outcome-${outcome}`}
          />
        ))}
      </SettingsGroup>
    </FilterTray>
  );
}
