import { ChoiceTray, type ChoiceTrayProps } from '../ui/popup/ChoiceTray';
import { OWNER_SCOPE_DEFAULT, OWNER_SCOPE_OPTIONS, type OwnerScope } from './printsScope';

interface OwnerScopeSheetProps extends Pick<
  ChoiceTrayProps<OwnerScope>,
  'sheetRef' | 'current' | 'title' | 'onSelect'
> {
  labels: Record<OwnerScope, string>;
  /** A tap on a row decides at once. */
  immediate?: boolean;
  testID?: string;
}

/** Asks whose prints a list shall show. */
export function OwnerScopeSheet({
  labels,
  immediate = false,
  testID = 'owner-scope-tray',
  ...tray
}: OwnerScopeSheetProps) {
  return (
    <ChoiceTray
      {...tray}
      options={OWNER_SCOPE_OPTIONS.map((value) => ({ value, label: labels[value] }))}
      resetTo={immediate ? undefined : OWNER_SCOPE_DEFAULT}
      testID={testID}
    />
  );
}
