import { useQuery } from '@tanstack/react-query';

import { flag, list, mainList, needed, record, text, textId, type ValueOf } from '../lib/shapes';
import { readRest } from '../session/readRest';
import { sendRest } from '../session/restClient';
import { restPath } from '../session/restPath';

const membership = record({ user_id: needed(textId), is_admin: flag });

/** A team's printers, by their serials, and who may see and manage them. */
const group = record({ id: needed(textId), name: text, printers: list(text), memberships: list(membership) });

export type PrinterGroup = ValueOf<typeof group>;

export const GROUPS_KEY = ['/skyhub/v1/my/groups/'] as const;
export const readGroups = mainList(group, 'id');

const HOUR_MS = 3_600_000;

export function useGroups(staleTime = HOUR_MS) {
  return useQuery({
    queryKey: GROUPS_KEY,
    queryFn: ({ signal }) => readRest({ url: GROUPS_KEY[0], signal }, readGroups),
    retry: 1,
    staleTime,
    refetchInterval: HOUR_MS,
  });
}

/** Takes the printer from everybody who has it through this group alone. */
export async function removePrinterFromGroup(groupId: string, serial: string): Promise<void> {
  await sendRest({ method: 'DELETE', url: restPath`/skyhub/v1/my/groups/${groupId}/printers/${serial}/` });
}
