import { type QueryClient, useMutation, useQueryClient } from '@tanstack/react-query';
import { useMemo } from 'react';

import { isReplyLost, needNetwork, UnansweredError, verdictOn } from '../../session/askAnew';
import { SessionChangedError } from '../../session/sessionGate';
import { GROUPS_KEY, type PrinterGroup, removePrinterFromGroup, useGroups } from '../../skyhub/groups';
import { NOTIFICATION_SETTINGS_KEY, type SkyhubNotificationSetting } from '../../skyhub/notificationSettings';
import { PRINTERS_KEY, type SkyhubPrinter } from '../../skyhub/printers';
import { useUserProfile } from '../../skyhub/userProfile';

interface GroupedPrinter {
  groupId: string;
  serial: string;
}

/** Ids of the groups out of which the user may take printers. */
export function useAdministeredGroups(): ReadonlySet<string> {
  const { data: groups } = useGroups();
  const userId = useUserProfile().data?.user.id;
  return useMemo(() => {
    const isAdministrator = ({ memberships = [] }: PrinterGroup) =>
      memberships.some((member) => member.is_admin && member.user_id === userId);
    return new Set(groups?.filter(isAdministrator).map(({ id }) => id));
  }, [groups, userId]);
}

/** The other groups through which the user keeps the printer. */
export function otherGroupsOf(
  groups: readonly PrinterGroup[] | undefined,
  { groupId, serial }: GroupedPrinter,
): PrinterGroup[] {
  return (groups ?? []).filter(({ id, printers }) => id !== groupId && printers?.includes(serial));
}

export function useRemovePrinter() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: (removed: GroupedPrinter) => remove(client, removed),
    meta: { failure: { op: 'remove-printer' } },
    onSuccess(_reply, removed) {
      dropPrinterFromCaches(client, removed);
      void client.invalidateQueries({ queryKey: PRINTERS_KEY });
      void client.invalidateQueries({ queryKey: GROUPS_KEY });
    },
  });
}

/** When only the reply got lost, or somebody else was quicker, the service's groups tell that the printer has left. */
async function remove(client: QueryClient, { groupId, serial }: GroupedPrinter): Promise<void> {
  needNetwork();
  try {
    await removePrinterFromGroup(groupId, serial);
  } catch (error) {
    if (error instanceof SessionChangedError) throw error;
    const hasLeft = await verdictOn(error, client, GROUPS_KEY, (groups: PrinterGroup[]) =>
      groups.some(({ id, printers }) => id === groupId && printers?.includes(serial)) ? null : true,
    );
    if (!hasLeft) throw hasLeft === undefined && isReplyLost(error) ? new UnansweredError(error) : error;
  }
}

/** What the service will say of the removal, so that nobody waits for it. */
function dropPrinterFromCaches(client: QueryClient, removed: GroupedPrinter): void {
  const { groupId, serial } = removed;
  const isKept = otherGroupsOf(client.getQueryData<PrinterGroup[]>(GROUPS_KEY), removed).length > 0;
  if (!isKept) {
    client.setQueryData<SkyhubPrinter[]>(PRINTERS_KEY, (printers) =>
      printers?.filter((printer) => printer.serial !== serial),
    );
    client.setQueryData<SkyhubNotificationSetting[]>(NOTIFICATION_SETTINGS_KEY, (settings) =>
      settings?.filter(({ printer }) => printer !== serial),
    );
  }
  client.setQueryData<PrinterGroup[]>(GROUPS_KEY, (groups) =>
    groups?.map((group) =>
      group.id === groupId ? { ...group, printers: group.printers?.filter((other) => other !== serial) } : group,
    ),
  );
}
