import type { DeviceSession } from './deviceSessionTypes';

const KEY = 'velmarin_session_id';

/** Nobody tells a sleeping tab of a change; it looks for itself when it wakes up. */
const OCCASIONS = ['storage', 'focus', 'pageshow', 'visibilitychange'];

const listeners = new Set<() => void>();
/** Undefined until this tab has looked for the first time. */
let own: string | null | undefined;
/** What lay in the storage, and still does, when it was too full for this tab's own id. */
let heldInstead: string | null | undefined;

function held(): string | null {
  try {
    return localStorage.getItem(KEY);
  } catch {
    return own ?? null; // without storage the tabs share nothing
  }
}

function hold(id: string | null): void {
  own = id;
  heldInstead = undefined;
  try {
    if (id === null) localStorage.removeItem(KEY);
    else localStorage.setItem(KEY, id);
  } catch {
    heldInstead = held();
  }
}

function ownId(): string | null {
  if (own === undefined) own = held();
  return own;
}

function isCurrent(): boolean {
  const known = ownId();
  const id = held();
  return id === known || id === heldInstead;
}

function tellIfReplaced(): void {
  if (!isCurrent()) listeners.forEach((listener) => listener());
}

export const deviceSession: DeviceSession = {
  join() {
    own = held();
    heldInstead = undefined;
    return own !== null;
  },
  begin: () => hold(crypto.getRandomValues(new Uint32Array(4)).join('-')),
  end: () => hold(null),
  id: () => ownId() ?? undefined,
  isCurrent,
  onReplaced(listener) {
    listeners.add(listener);
    // Of these only one happens to the document itself, and it rises to the window.
    OCCASIONS.forEach((occasion) => window.addEventListener(occasion, tellIfReplaced));
    return () => {
      listeners.delete(listener);
      if (listeners.size === 0) {
        OCCASIONS.forEach((occasion) => window.removeEventListener(occasion, tellIfReplaced));
      }
    };
  },
};
