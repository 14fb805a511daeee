import { useCallback, useMemo, useState } from 'react';

import { createDrawer, type Drawer } from '../../ui/pager/drawer';
import { PANES } from './panes';

const PRINTER_INDEX = PANES.findIndex(({ key }) => key === 'printer');

export interface HomePlace {
  index: number;
  setIndex: (index: number) => void;
  drawer: Drawer;
  /** Brings the printer to the front, from wherever the user is. */
  showPrinter: () => void;
}

/** Where on the home screen the user is. With another printer that is the printer's own pane again. */
export function useHomePlace(serial: string | undefined): HomePlace {
  const [index, setIndex] = useState(PRINTER_INDEX);
  const [drawer] = useState(createDrawer);
  const [shown, setShown] = useState(serial);
  if (serial && serial !== shown) {
    setShown(serial);
    setIndex(PRINTER_INDEX);
  }
  const showPrinter = useCallback(() => {
    setIndex(PRINTER_INDEX);
    drawer.setState({ isOpen: false });
  }, [drawer]);
  return useMemo(() => ({ index, setIndex, drawer, showPrinter }), [drawer, index, showPrinter]);
}
