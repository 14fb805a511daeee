/*
 * Listens to a newly added printer for its appearance and remembers the edition that follows from
 * it. The result is read from the remembered editions and not from the broadcast, so what is heard
 * reaches the caller by way of that store.
 */
import { useEffect } from 'react';
import { useStore } from 'zustand';

import { type VanguardColourway, vanguardEditionFor } from '../../printer/catalogue/colourways';
import { getDevlaneModel } from '../../printer/catalogue/printerTypes';
import { rememberPrinterEdition, usePrinterEdition } from '../../printer/choice/printerEditions';
import { normalizeAppearanceFromNats } from '../../printer/model/normalizeNats';
import { createNatsDataStore } from '../../realtime/broadcasts/dataStore';
import type { WantedSubjects } from '../../realtime/broadcasts/printerSubscriptions';
import { usePrinterSubscriptions } from '../../realtime/broadcasts/usePrinterSubscriptions';

const SUBJECTS: WantedSubjects = new Set(['statusUpdated', 'deviceAppearanceUpdated'] as const);
/**
 * Stands in while there is no subscription store, because useStore has to be called on every
 * render.
 */
const NOTHING_HEARD = createNatsDataStore();

/** The colourway of a printer that was just added: only the compact model comes in special editions, and tells so itself. */
export function usePairedPrinterEdition(
  serial: string | null,
  machineTypeId: string | undefined,
): VanguardColourway | null {
  const model = getDevlaneModel(machineTypeId);
  const store = usePrinterSubscriptions(serial, model, { subjects: SUBJECTS, enabled: model === 'tavonook' });
  const reported = useStore(store ?? NOTHING_HEARD, ({ deviceAppearance }) => deviceAppearance);

  useEffect(() => {
    const appearance = normalizeAppearanceFromNats(reported);
    // Without a serial or a usable appearance nothing is written, so silence does not overwrite an
    // edition that was remembered before.
    if (serial && appearance) rememberPrinterEdition(serial, vanguardEditionFor(appearance));
  }, [serial, reported]);

  return usePrinterEdition(serial);
}
