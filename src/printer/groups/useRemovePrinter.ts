import { type QueryClient, useMutation, useQueryClient } from '@tanstack/react-query';
import { useMemo } from 'react';

import { isReplyLost, needNetwork, UnansweredError, verdictOn } from '../../session/askAnew';
import { SessionChangedError } from '../../session/sessionGate';
import { GROUPS_KEY, type PrinterGroup, removePrinterFromGroup, useGroups } from '../../skyhub/groups';
import { NOTIFICATION_SETTINGS_KEY, type SkyhubNotificationSetting } from '../../skyhub/notificationSettings';
import { PRINTERS_KEY, type SkyhubPrinter } from '../../skyhub/printers';
import { useUserProfile } from '../../skyhub/userProfile';
import { lastActivePrinter } from '../choice/lastActivePrinter';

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

const MUTATION_KEY = ['remove-printer'];

/** Whether the user himself takes the printer from his list, or has just done so. */
export function isRemovedByUser(client: QueryClient, serial: string): boolean {
  const removals = client.getMutationCache().findAll({ mutationKey: MUTATION_KEY });
  return removals.some(({ state: { status, variables, data: isKept } }) => {
    const isOfPrinter = (variables as GroupedPrinter).serial === serial;
    return isOfPrinter && (status === 'pending' || (status === 'success' && !isKept));
  });
}

export function useRemovePrinter() {
  const client = useQueryClient();
  return useMutation({
    mutationKey: MUTATION_KEY,
    /** Gives whether the user keeps the printer through another group. */
    async mutationFn(removed: GroupedPrinter): Promise<boolean> {
      await remove(client, removed);
      return otherGroupsOf(client.getQueryData<PrinterGroup[]>(GROUPS_KEY), removed).length > 0;
    },
    meta: { failure: { op: 'remove-printer' } },
    onSuccess(isKept, removed) {
      dropPrinterFromCaches(client, removed, isKept);
      // After his last one there is no other to remember, and he is not to be told that it is gone.
      if (!isKept && lastActivePrinter.getState().value === removed.serial) void lastActivePrinter.set(null);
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
function dropPrinterFromCaches(client: QueryClient, { groupId, serial }: GroupedPrinter, isKept: boolean): void {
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
