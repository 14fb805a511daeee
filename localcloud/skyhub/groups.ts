/*
 * Lists the groups of an account and lets an administrator take a printer out of one. Removal
 * changes the group first, then the printer lists of its members, and reports the change last.
 * Accounts and groups each hold their own list of serials, so both have to be kept in step.
 */
import type { Account } from '../accounts';
import type { SkyhubData, SkyhubRoutes } from './routes';

export type CloudGroup = {
  id: string | number;
  name: string;
  printers: string[];
  memberships: { user_id: number; is_admin: boolean }[];
};

type GroupsData = Pick<SkyhubData, 'groups' | 'accounts' | 'ownershipChanged'>;

const isMember = (account: Account, { memberships }: CloudGroup) =>
  memberships.some(({ user_id }) => user_id === account.id);

/** The group that a printer's record names to this account. */
export function groupOf(groups: CloudGroup[], account: Account, serial: string) {
  // A printer may be in several groups; the first one in the array that also has this account as a
  // member wins.
  const group = groups.find((candidate) => candidate.printers.includes(serial) && isMember(account, candidate));
  return group ? { id: String(group.id), name: group.name } : null;
}

export function groupsRoutes({ groups, accounts, ownershipChanged }: GroupsData): SkyhubRoutes {
  return {
    'GET /skyhub/v1/my/groups/': (account) => ({ json: groups.filter((group) => isMember(account, group)) }),

    'DELETE /skyhub/v1/my/groups/:group/printers/:serial/': (account, { params }) => {
      const serial = params.serial!;
      // Ids may be numbers while the path gives text, so 7 has to become "7" before the two can
      // match.
      const group = groups.find(({ id }) => String(id) === params.group);
      if (!group?.printers.includes(serial)) return { status: 404, json: { detail: 'Not found.' } };
      if (!group.memberships.some(({ user_id, is_admin }) => user_id === account.id && is_admin))
        return { status: 403, json: { detail: 'Only an administrator may remove a printer.' } };
      // This has to come before the loop: groupOf would otherwise still find the printer in this
      // very group, and no member would lose it.
      group.printers = group.printers.filter((other) => other !== serial);
      for (const member of accounts.all()) {
        // whoever has it through another group keeps it
        if (isMember(member, group) && !groupOf(groups, member, serial))
          member.printers = member.printers.filter((other) => other !== serial);
      }
      ownershipChanged();
      return { status: 204 };
    },
  };
}
