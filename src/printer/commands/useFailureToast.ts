import { useContext, useRef } from 'react';

import { useToast } from '../../ui/toast/toast';
import { PrinterModelContext } from '../model/PrinterModelProvider';
import { useUnmountSignal } from './useUnmountSignal';

/**
 * For a screen that sends commands: `tellFailure` says that one did not work, with what the user can do about it where
 * that is known. When he has gone on to another printer meanwhile, it names the one that is meant. `forgetFailure`, at
 * the next press, takes back what no longer holds.
 */
export function useFailureToast() {
  const { showToast, hideToast } = useToast();
  const printerName = useContext(PrinterModelContext)?.deviceInfo.displayName;
  const screen = useUnmountSignal();
  const shown = useRef('');

  return {
    tellFailure(failure: string, advice?: string) {
      const hasLeft = screen.current.aborted;
      const texts = advice && !hasLeft ? { title: failure, message: advice } : { message: failure };
      shown.current = showToast({ variant: 'error', ...(hasLeft && { title: printerName }), ...texts });
    },
    forgetFailure: () => hideToast(shown.current),
  };
}
