/*
 * Lists the invites of an account and lets it accept or decline them. Both answers share one
 * handler, which takes the invite out of the array before anything else, so it can be answered
 * once. Accepting also adds a membership and the group's printers.
 */
import type { ApiReply } from '../httpServer';
import type { SkyhubData, SkyhubRoutes } from './routes';

/** Somebody is asked to join a group. */
export type CloudInvite = { id: number; account: number; group: string | number };

type InvitesData = Pick<SkyhubData, 'invites' | 'groups' | 'ownershipChanged'>;

export function invitesRoutes({ invites, groups, ownershipChanged }: InvitesData): SkyhubRoutes {
  const groupOf = (invite: CloudInvite) => groups.find(({ id }) => id === invite.group);

  const answer =
    (isAccepted: boolean): SkyhubRoutes[string] =>
    (account, { params }): ApiReply => {
      // An invite for another account is reported as not found, just like an unknown id.
      const place = invites.findIndex(({ id, account: invited }) => String(id) === params.id && invited === account.id);
      if (place < 0) return { status: 404, json: { detail: 'Not found.' } };
      const [invite] = invites.splice(place, 1);
      const group = groupOf(invite!);
      // When the group is gone, the invite is still used up and the reply is 204, but nothing is
      // joined.
      if (isAccepted && group) {
        group.memberships.push({ user_id: account.id, is_admin: false });
        // The set drops doubles: an account with A and B that joins a group with B and C ends up
        // with A, B and C.
        account.printers = [...new Set([...account.printers, ...group.printers])];
        ownershipChanged();
      }
      return { status: 204 };
    };

  return {
    'GET /skyhub/v1/my/invites/': (account) => ({
      json: {
        results: invites
          .filter((invite) => invite.account === account.id)
          .map((invite) => ({ id: invite.id, group: groupOf(invite)?.name })),
      },
    }),
    'PUT /skyhub/v1/my/invites/:id/': answer(true),
    'DELETE /skyhub/v1/my/invites/:id/': answer(false),
  };
}
