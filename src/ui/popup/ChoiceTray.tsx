import { type RefObject, useState } from 'react';

import { SettingsCheckRow } from '../settings/SettingsCheckRow';
import { SettingsGroup } from '../settings/SettingsGroup';
import { FilterTray, type TrayHandle } from './FilterTray';

/** Two rows under a title, with the footer. */
const SMALL_TRAY_HEIGHT = 398;

export interface ChoiceTrayProps<Value extends string> {
  sheetRef: RefObject<TrayHandle | null>;
  title: string;
  options: readonly { value: Value; label: string }[];
  current: Value;
  onSelect: (value: Value) => void;
  /** What "Reset" goes back to. Without it a tap on a row decides at once, and there is no footer. */
  resetTo?: Value;
  testID: string;
  /** Of each row, before its value. The same as `testID` unless given. */
  rowTestID?: string;
}

/** Lets the user choose one of a few, such as the order of a list. */
export function ChoiceTray<Value extends string>({
  sheetRef,
  title,
  options,
  current,
  onSelect,
  resetTo,
  testID,
  rowTestID = testID,
}: ChoiceTrayProps<Value>) {
  const [pending, setPending] = useState(current);
  const isImmediate = resetTo === undefined;

  function decide(value: Value) {
    onSelect(value);
    sheetRef.current?.dismiss();
  }

  return (
    <FilterTray
      sheetRef={sheetRef}
      height={SMALL_TRAY_HEIGHT}
      onOpen={() => setPending(current)}
      {...(!isImmediate && { onReset: () => setPending(resetTo), onApply: () => decide(pending) })}
      testID={testID}
    >
      <SettingsGroup title={title}>
        {options.map(({ value, label }, index) => (
          <SettingsCheckRow
            key={value}
            control="radio"
            label={label}
            checked={value === pending}
            onToggle={() => (isImmediate ? decide(value) : setPending(value))}
            showSeparator={index < options.length - 1}
            testID={`${rowTestID}-${value}`}
          />
        ))}
      </SettingsGroup>
    </FilterTray>
  );
}
