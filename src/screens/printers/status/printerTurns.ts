import { computeDesiredStatusSet, orderVisibleForCoverage } from './statusCoverage';

/** So long a place is kept for a printer that says nothing. */
export const TURN_MS = 10_000;
/** So long nobody has to listen to a printer again. */
export const REST_MS = 30_000;

interface WantedPrinters {
  /** Rows on the screen, from top to bottom. */
  visible: readonly string[];
  /** Those that only a filter hides. */
  hidden: readonly string[];
  /** Of the rows, those to which a screen listens anyway. */
  shared: readonly string[];
}

/**
 * Who has one of the few places in which the drawer listens.
 *
 * A printer is due until it has been asked, and again when nobody has listened to it for half a minute. Whoever has waited
 * longest comes first, and rows on the screen leave one place to those that a filter hides. A turn ends when the printer has
 * told all that is wanted of it, or after ten seconds in vain. It then keeps the place until somebody else is due.
 *
 * Who cannot be reached is lost until it is heard. The lost take turns in a place of their own, once all others were asked.
 */
export class PrinterTurns {
  private places: readonly string[] = [];
  /** When the turn began of those with a place whose turn has not ended. */
  private readonly beganAt = new Map<string, number>();
  /** Until when somebody has listened to each printer, or waited for it. */
  private readonly askedAt = new Map<string, number>();
  private readonly lost = new Set<string>();

  constructor(private readonly cap: number) {}

  isLost(serial: string): boolean {
    return this.lost.has(serial);
  }

  lose(serial: string, now: number): void {
    this.lost.add(serial);
    this.endTurn(serial, now);
  }

  /** Whether that changes who is listened to. */
  hear(serial: string, hasToldAll: boolean, now: number): boolean {
    const isBack = this.lost.delete(serial);
    const isOver = hasToldAll && this.beganAt.has(serial);
    if (isOver) this.endTurn(serial, now);
    return isBack || isOver;
  }

  /** More is wanted of the printer than it has told. */
  askAnew(serial: string, now: number): void {
    this.askedAt.delete(serial);
    if (this.places.includes(serial)) this.beganAt.set(serial, now);
  }

  startOver(): void {
    this.places = [];
    this.beganAt.clear();
    this.askedAt.clear();
    this.lost.clear();
  }

  /** Gives the places away, the most urgent first. */
  choose({ visible, hidden, shared }: WantedPrinters, now: number): readonly string[] {
    const before = this.places;
    for (const serial of before) {
      const beganAt = this.beganAt.get(serial);
      if (beganAt === undefined || now - beganAt >= TURN_MS) this.endTurn(serial, now);
    }
    const isRested = (serial: string) => now - this.lastAsked(serial) < REST_MS && this.askedAt.has(serial);
    const inOrder = (serials: readonly string[]) =>
      orderVisibleForCoverage(this.longestFirst(serials), isRested, before);
    this.places = computeDesiredStatusSet({
      visible: [...shared, ...inOrder(visible)],
      background: inOrder(hidden),
      previous: before,
      unreachable: new Set(this.longestFirst([...this.lost])),
      isAnyWaiting: [...visible, ...hidden].some(
        (serial) => !this.askedAt.has(serial) && !this.lost.has(serial) && !shared.includes(serial),
      ),
      cap: this.cap,
    });
    for (const serial of before) if (!this.places.includes(serial)) this.beganAt.delete(serial);
    for (const serial of this.places) if (!before.includes(serial)) this.beganAt.set(serial, now);
    return this.places;
  }

  private endTurn(serial: string, now: number): void {
    this.beganAt.delete(serial);
    this.askedAt.set(serial, now);
  }

  private lastAsked(serial: string): number {
    return this.askedAt.get(serial) ?? 0;
  }

  private longestFirst(serials: readonly string[]): string[] {
    return [...serials].sort((a, b) => this.lastAsked(a) - this.lastAsked(b));
  }
}
