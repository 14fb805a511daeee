import { useEffect, useMemo, useState, type RefObject } from 'react';

import { addBackListener } from '../../platform/back';

interface DismissableSheet {
  dismiss: () => void;
}

/** Lets the back button close an open sheet. Pass `onChange` to the sheet as its change callback. */
export function useSheetBackHandler(sheetRef: RefObject<DismissableSheet | null>) {
  const [isOpen, setIsOpen] = useState(false);

  useEffect(() => {
    if (!isOpen) {
      return undefined;
    }
    return addBackListener(() => {
      sheetRef.current?.dismiss();
      return true;
    });
  }, [isOpen, sheetRef]);

  return useMemo(() => ({ onChange: (index: number) => setIsOpen(index >= 0) }), []);
}
