import { useEffect, useMemo } from 'react';

import { SignedInContext, type SignedIn } from '../session/SignedIn';
import { drainPendingDeepLink } from './links/deepLinks';
import { ErrorBoundary } from './navigation/ErrorBoundary';
import { PrintersStackScreen } from './PrintersStackScreen';
import { UpdatePrompt } from './UpdatePrompt';

/** Everything that exists only for a signed-in user. */
export function AuthenticatedRoot({ user, logOut }: SignedIn) {
  const signedIn = useMemo(() => ({ user, logOut }), [user, logOut]);
  // Effects of children run first: the navigator is there.
  useEffect(drainPendingDeepLink, []);
  return (
    <SignedInContext.Provider value={signedIn}>
      <UpdatePrompt />
      <ErrorBoundary name="PrintersStack">
        <PrintersStackScreen />
      </ErrorBoundary>
    </SignedInContext.Provider>
  );
}
