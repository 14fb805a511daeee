/*
 * Reads and sets one flag for each account, sent beside its user record. The flag is kept as the
 * presence of the account's id in a shared set, so it is false until somebody sets it.
 */
import type { Account } from '../accounts';
import type { SkyhubData, SkyhubRoutes } from './routes';
import { userRecord } from './user';

export function userProfileRoutes({ pushes: { onlyOwnPrints } }: Pick<SkyhubData, 'pushes'>): SkyhubRoutes {
  const profile = (account: Account) => ({
    user: userRecord(account),
    only_user_notifications: onlyOwnPrints.has(account.id),
  });

  return {
    'GET /skyhub/v1/my/userprofile/': (account) => ({ json: profile(account) }),

    'PATCH /skyhub/v1/my/userprofile/': (account, { body }) => {
      const { only_user_notifications: only } = body as { only_user_notifications?: boolean };
      // With the field absent, neither line applies and the flag stays as it was.
      if (only === true) onlyOwnPrints.add(account.id);
      if (only === false) onlyOwnPrints.delete(account.id);
      return { json: profile(account) };
    },
  };
}
