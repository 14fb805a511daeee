import { deviceSession } from '../platform/deviceSession';

/** "unknown" until the stored session has been read. */
type SessionGateState = 'unknown' | 'active' | 'inactive';

/**
 * The session in which some work began has ended meanwhile; the result of that work is dropped. Who recovers from other
 * failures lets this one pass: what he would put right is the next user's.
 */
export class SessionChangedError extends Error {
  override name = 'SessionChangedError';

  constructor() {
    super('Session changed during token refresh');
    silencePast();
  }
}

let endOfSilence: ReturnType<typeof setTimeout> | undefined;

/** Whoever waited for the work hears of its end in this turn of the script, and at once makes a toast or an event of it. */
function silencePast(): void {
  clearTimeout(endOfSilence);
  endOfSilence = setTimeout(() => {
    endOfSilence = undefined;
  }, 0);
}

/** True while an ended session speaks. Toasts, analytics and failure reports ask here, and drop what it says. */
export function isPastSpeaking(): boolean {
  return endOfSilence !== undefined;
}

let current: SessionGateState = 'unknown';
let generation = 0;

export function setSessionGateState(state: SessionGateState): void {
  if (state !== current) {
    current = state;
    generation += 1;
  }
}

export function getSessionGateState(): SessionGateState {
  return current;
}

/** Tells whether the session is still the same one: after a sign-out and a new sign-in the state alone does not. */
export function getSessionGeneration(): number {
  return generation;
}

/** False in a tab, too, whose session another one has ended or replaced. */
export function isSameSession(begunIn: number): boolean {
  return begunIn === generation && deviceSession.isCurrent();
}

export function assertSameSession(begunIn: number): void {
  if (!isSameSession(begunIn)) throw new SessionChangedError();
}

export function isSessionInactive(): boolean {
  return current === 'inactive';
}
