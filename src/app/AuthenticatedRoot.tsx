import { useEffect } from 'react';

import type { SkyhubUser } from '../session/user';
import { drainPendingDeepLink } from './links/deepLinks';
import { PrintersStackScreen } from './PrintersStackScreen';
import { UpdatePrompt } from './UpdatePrompt';

interface AuthenticatedRootProps {
  user: SkyhubUser;
  onLogout: () => Promise<void>;
}

/** Everything that exists only for a signed-in user. */
export function AuthenticatedRoot({ user, onLogout }: AuthenticatedRootProps) {
  // Effects of children run first: the navigator is there.
  useEffect(drainPendingDeepLink, []);
  return (
    <>
      <UpdatePrompt />
      <PrintersStackScreen user={user} onLogout={onLogout} />
    </>
  );
}
