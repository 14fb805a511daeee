import type { SkyhubPrinter } from './skyhubPrinter';

type Printers = readonly SkyhubPrinter[] | undefined;

/** The printer that the user, a link, a push or the pairing asks for. */
export interface PrinterWish {
  readonly serial: string;
  /** An older list may lack the printer without meaning that there is none. */
  readonly judgedByListsAfter: number;
}

/** Null for `remembered` when none was chosen before. */
export function chosenPrinter(
  printers: Printers,
  wish: PrinterWish | null,
  remembered: string | null,
): SkyhubPrinter | undefined {
  return findPrinter(printers, wish?.serial) ?? findPrinter(printers, remembered) ?? printers?.[0];
}

/** A printer that is not in the list is dropped: to land on another one, with its abort button, is the worst. */
export function wishVerdict(wish: PrinterWish, printers: Printers, listLoadedAt: number): 'grant' | 'drop' | 'wait' {
  if (findPrinter(printers, wish.serial)) return 'grant';
  return printers && listLoadedAt > wish.judgedByListsAfter ? 'drop' : 'wait';
}

function findPrinter(printers: Printers, serial: string | null | undefined): SkyhubPrinter | undefined {
  return serial ? printers?.find((printer) => printer.serial === serial) : undefined;
}
