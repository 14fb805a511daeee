/**
 * The tabs of a browser share what the device stores, and with it one session. Each tab knows for which one it works, so
 * that one that slept can neither read nor write the data of the next user.
 */
export interface DeviceSession {
  /** From now on this tab works for the session that the device holds; false when it holds none. */
  join(): boolean;
  /** A new session begins in this tab; what the others work for is over. */
  begin(): void;
  /** The session is over, here and in every other tab. */
  end(): void;
  /**
   * Of the session that this tab works for, to mark what it stores of its user: a tab that is busy or falls asleep can write
   * after another one has signed out and cleaned up.
   */
  id(): string | undefined;
  /** False once another tab has ended or replaced the session that this one works for. */
  isCurrent(): boolean;
  /** Tells when that has happened: at once, or when a tab wakes up. */
  onReplaced(listener: () => void): () => void;
}

/** Runs tasks one after the other, over all tabs. A task must not wait for another one of the same lock. */
type TabLock = <T>(task: () => Promise<T>) => Promise<T>;

export type CreateTabLock = (name: string) => TabLock;
