import type { SkyhubData, SkyhubRoutes } from './routes';

export type CloudGroup = {
  id: string;
  name: string;
  printers: string[];
  memberships: { user_id: number; is_admin: boolean }[];
};

type GroupsData = Pick<SkyhubData, 'groups' | 'accounts' | 'ownershipChanged'>;

export function groupsRoutes({ groups, accounts, ownershipChanged }: GroupsData): SkyhubRoutes {
  return {
    'GET /skyhub/v1/my/groups/': (account) => ({
      json: groups.filter(({ memberships }) => memberships.some(({ user_id }) => user_id === account.id)),
    }),

    'DELETE /skyhub/v1/my/groups/:group/printers/:serial/': (account, { params }) => {
      const group = groups.find(({ id }) => id === params.group);
      if (!group?.printers.includes(params.serial!)) return { status: 404, json: { detail: 'Not found.' } };
      if (!group.memberships.some(({ user_id, is_admin }) => user_id === account.id && is_admin))
        return { status: 403, json: { detail: 'Only an administrator may remove a printer.' } };
      group.printers = group.printers.filter((serial) => serial !== params.serial);
      for (const { user_id } of group.memberships) {
        const member = accounts.all().find(({ id }) => id === user_id);
        if (member) member.printers = member.printers.filter((serial) => serial !== params.serial);
      }
      ownershipChanged();
      return { status: 204 };
    },
  };
}
