/*
 * Combines the user's printers with the stored accent and app icon choices. The remembered
 * editions and the listed serials give the owned colourways, and each choice passes through
 * `ownedChoice` with that set.
 */
import { useMemo } from 'react';

import type { AccentVariant } from '../ui/theme/colors';
import { useAccentChoice, useAppIconChoice } from '../ui/theme/themeStore';
import { ownedChoice, ownedColourways, type VanguardColourway } from './catalogue/colourways';
import { useRememberedEditions } from './choice/printerEditions';
import { usePrinters } from './choice/printersQuery';

interface AppearanceChoices {
  readonly owned: ReadonlySet<VanguardColourway>;
  readonly accentChoice: AccentVariant;
  readonly appIconChoice: AccentVariant;
}

/** The stored choices stay as they are: one that is not owned any more comes back with its printer. */
export function useAppearanceChoices(): AppearanceChoices {
  const editions = useRememberedEditions();
  const { data: printers } = usePrinters();
  // The serials are null until the list has data, which keeps a list that is not there yet
  // distinct from one without printers.
  const owned = useMemo(
    () => ownedColourways(editions, printers?.map(({ serial }) => serial) ?? null),
    [editions, printers],
  );
  return {
    owned,
    accentChoice: ownedChoice(useAccentChoice(), owned),
    appIconChoice: ownedChoice(useAppIconChoice(), owned),
  };
}
