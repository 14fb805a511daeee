/*
 * Lets a screen photograph the printer that is linked now and follow the photo's state. The state
 * lives in a holder created once for each mounted component; the hook subscribes to it and hands
 * out its reset, while take passes it the capture to run with an abort signal.
 */
import { useCallback, useEffect, useState, useSyncExternalStore } from 'react';

import { NatsNotConnectedError } from '../realtime/broker/brokerErrors';
import { reportRpcFailure } from '../realtime/commands/rpcFailure';
import { usePrinterLink } from '../realtime/commands/usePrinterLink';
import { capturePrinterPhoto, type PhotoEntryPoint } from './capturePrinterPhoto';
import { createPhotoHolder, type PhotoState } from './photoHolder';

export type TakePhotoController = PhotoState & { take: () => void; reset: () => void };

/** Photos of the current printer, one at a time; the last one goes with the screen. */
export function useTakePhoto(entryPoint: PhotoEntryPoint, printerName: string): TakePhotoController {
  const printer = usePrinterLink();
  const [holder] = useState(createPhotoHolder);
  const state = useSyncExternalStore(holder.subscribe, holder.getState, holder.getState);
  // The reset is returned as the effect's cleanup, so it runs on unmount and not on mount.
  useEffect(() => holder.reset, [holder]);

  const take = useCallback(() => {
    void holder.take(async (signal) => {
      if (printer) return capturePrinterPhoto(printer, entryPoint, printerName, signal);
      const error = new NatsNotConnectedError('NATS not connected');
      reportRpcFailure('takePhoto', error);
      throw error;
    });
  }, [holder, printer, entryPoint, printerName]);

  return { ...state, take, reset: holder.reset };
}
