import { createContext, useContext } from 'react';

import type { SkyhubUser } from './user';

export interface SignedIn {
  readonly user: SkyhubUser;
  readonly logOut: () => Promise<void>;
  /** Asks the service for the user's record, which he may have changed. */
  readonly refreshUser: () => void;
}

/** Around everything that exists only for a signed-in user. */
export const SignedInContext = createContext<SignedIn | null>(null);

export function useSignedIn(): SignedIn {
  const value = useContext(SignedInContext);
  if (!value) throw new Error('useSignedIn works only where a user is signed in');
  return value;
}
