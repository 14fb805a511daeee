/*
 * Keeps accent, edge light and launcher icon in step with the user's choices and the editions he
 * owns. One effect turns a newly owned edition into the choice, which comes back through the
 * stores and reaches the later effects as a new accent and icon. Choosing needs just the hydrated
 * stores; putting on also waits until the current printer is settled without an error.
 */
import { useEffect, useRef } from 'react';

import { newlyOwned, resolveAccentVariant, type VanguardColourway } from '../printer/catalogue/colourways';
import type { CurrentPrinterValue } from '../printer/choice/CurrentPrinter';
import { usePrinterEdition, usePrinterEditionsHydrated } from '../printer/choice/printerEditions';
import { useAppearanceChoices } from '../printer/useAppearanceChoices';
import {
  setAccentChoice,
  setAccentVariant,
  setAppIconChoice,
  setEdgeLight,
  useEdgeLightSetting,
  useMatchPrinterColourway,
  useThemeStoreHydrated,
} from '../ui/theme/themeStore';
import { syncAppIcon } from './syncAppIcon';

type Choice = Pick<CurrentPrinterValue, 'currentPrinter' | 'isLoading' | 'storageLoading' | 'error'>;

/**
 * Dresses the app in what the user has chosen and owns. The colours of a special-edition printer that joins the account
 * are put on at once. Stands outside everything that begins anew with another printer, so that it notices new ones.
 */
export function useAppearanceSync({ currentPrinter, isLoading, storageLoading, error }: Choice): void {
  // Both hooks run on each render. Joined with `&&`, the second would be skipped while the first
  // is false, which breaks React's order of hooks.
  const isReady = [useThemeStoreHydrated(), usePrinterEditionsHydrated()].every(Boolean);
  const { owned, accentChoice, appIconChoice } = useAppearanceChoices();
  const matchPrinter = useMatchPrinterColourway();
  const selectedEdition = usePrinterEdition(currentPrinter?.serial);
  const isEdgeLightUnchosen = useEdgeLightSetting() === null;
  const mayApply = isReady && !isLoading && !storageLoading && !error;
  const accent = resolveAccentVariant({ choice: accentChoice, owned, matchPrinter, selectedEdition });

  // `null` until the stores are ready. The first set seen is only a baseline: with teal there at
  // the start, a later violet is adopted, but teal is not.
  const known = useRef<ReadonlySet<VanguardColourway> | null>(null);
  useEffect(() => {
    if (!isReady) return;
    const previous = known.current;
    known.current = new Set([...owned].sort());
    const adopted = previous && newlyOwned(previous, known.current);
    if (!adopted) return;
    void setAccentChoice(adopted);
    void setAppIconChoice(adopted);
  }, [isReady, owned]);

  useEffect(() => {
    // Only while the setting is `null`, so a user who has turned it off keeps it off.
    if (isReady && owned.size > 0 && isEdgeLightUnchosen) void setEdgeLight(true);
  }, [isReady, owned, isEdgeLightUnchosen]);

  useEffect(() => {
    if (mayApply) void setAccentVariant(accent);
  }, [mayApply, accent]);

  useEffect(() => {
    if (mayApply) void syncAppIcon(appIconChoice);
  }, [mayApply, appIconChoice]);
}
