import { useQuery } from '@tanstack/react-query';

import { fetchList } from './fetchList';

/** A team's printers, and who may see and manage them. */
export interface PrinterGroup {
  id: string;
  name: string;
  /** Serials. */
  printers: string[];
  memberships: PrinterGroupMembership[];
}

export interface PrinterGroupMembership {
  user_id: number | string;
  is_admin: boolean;
}

export const GROUPS_KEY = ['/skyhub/v1/my/groups/'] as const;

const HOUR_MS = 3_600_000;

export function useGroups() {
  return useQuery({
    queryKey: GROUPS_KEY,
    queryFn: ({ signal }) => fetchList<PrinterGroup>(GROUPS_KEY[0], signal),
    retry: 1,
    staleTime: HOUR_MS,
    refetchInterval: HOUR_MS,
  });
}
