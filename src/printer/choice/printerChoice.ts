import { createStore } from 'zustand/vanilla';

import type { PairedReveal } from './CurrentPrinter';
import { lastActivePrinter } from './lastActivePrinter';
import type { SkyhubPrinter } from '../../skyhub/printers';
import { unreadGonePrinter } from './unreadGonePrinter';

/** A printer that a link, a push or the pairing asked for, and that no list has held yet. */
interface PrinterWish {
  readonly serial: string;
  /** A list of before may lack the printer without meaning that there is none. */
  readonly judgedByListsAfter: number;
}

interface WishState {
  wish: PrinterWish | null;
  pairedReveal: PairedReveal | undefined;
}

type Printers = readonly SkyhubPrinter[] | undefined;

const APP_STARTED_AT = Date.now();

/** Where the clock was set back since then, nobody knows, and the list counts as newer. */
const isNewerThan = (time: number, loadedAt: number) => loadedAt > time || Date.now() < time;

/** Which printer the user looks at, remembered for the next start. */
export function createPrinterChoice() {
  const wishes = createStore<WishState>(() => ({ wish: null, pairedReveal: undefined }));
  let list: { printers: Printers; loadedAt: number } = { printers: undefined, loadedAt: 0 };
  let pairings = 0;

  function settleWish({ serial, judgedByListsAfter }: PrinterWish): void {
    if (findPrinter(list.printers, serial)) {
      wishes.setState({ wish: null });
      void lastActivePrinter.set(serial);
    } else if (list.printers && isNewerThan(judgedByListsAfter, list.loadedAt)) {
      // To land on another printer, with its abort button, is the worst that can happen: the choice stays.
      const { pairedReveal } = wishes.getState();
      wishes.setState({ wish: null, pairedReveal: pairedReveal?.serial === serial ? undefined : pairedReveal });
    }
  }

  function ask(wish: PrinterWish): void {
    wishes.setState({ wish });
    settleWish(wish);
  }

  return {
    wishes,

    select(serial: string): void {
      ask({ serial, judgedByListsAfter: APP_STARTED_AT });
    },

    selectPaired(serial: string): void {
      pairings += 1;
      wishes.setState({ pairedReveal: { serial, nonce: pairings } });
      ask({ serial, judgedByListsAfter: Date.now() });
    },

    clearPairedReveal(): void {
      if (wishes.getState().pairedReveal) wishes.setState({ pairedReveal: undefined });
    },

    /** Takes the visible printers whenever they have been loaded, and never before it is known which are visible. */
    follow(printers: Printers, loadedAt: number): void {
      list = { printers, loadedAt };
      const { wish } = wishes.getState();
      if (wish) settleWish(wish);
      // A list can lack his printer by mistake: until he has read so, the next one brings its page back.
      if (unreadGonePrinter.getState().value) return;
      const shown = shownPrinter(printers, null, lastActivePrinter.getState().value);
      // A list of an earlier run may lack the remembered printer, so it does not settle that it is gone.
      if (shown && isNewerThan(APP_STARTED_AT, loadedAt) && shown.serial !== lastActivePrinter.getState().value) {
        void lastActivePrinter.set(shown.serial);
      }
    },
  };
}

export function shownPrinter(
  printers: Printers,
  wish: PrinterWish | null,
  remembered: string | null,
): SkyhubPrinter | undefined {
  return findPrinter(printers, wish?.serial) ?? findPrinter(printers, remembered) ?? printers?.[0];
}

function findPrinter(printers: Printers, serial: string | null | undefined): SkyhubPrinter | undefined {
  return serial ? printers?.find((printer) => printer.serial === serial) : undefined;
}
