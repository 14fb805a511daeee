/** "unknown" until the stored session has been read. */
type SessionGateState = 'unknown' | 'active' | 'inactive';

/** The session in which some work began has ended meanwhile; the result of that work is dropped. */
export class SessionChangedError extends Error {
  override name = 'SessionChangedError';

  constructor() {
    super('Session changed during token refresh');
  }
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

export function isSessionInactive(): boolean {
  return current === 'inactive';
}
