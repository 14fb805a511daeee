import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query';

import { mainList, needed, record, text, textId, type ValueOf } from '../lib/shapes';
import { readRest } from '../session/readRest';
import { sendRest } from '../session/restClient';
import { restPath } from '../session/restPath';
import { EVENTS_KEY } from './events';
import { GROUPS_KEY } from './groups';
import { PRINTERS_KEY } from './printers';

const invite = record({
  id: needed(textId),
  /** The name of the group. */
  group: text,
});

export const readInvites = record({ results: needed(mainList(invite)) });

export type GroupInvite = ValueOf<typeof invite>;

export const INVITES_KEY = ['/skyhub/v1/my/invites/'] as const;

const MINUTE_MS = 60_000;

const pending = ({ results }: ValueOf<typeof readInvites>) => results;

/** The groups that the user may join. */
export function useMyGroupInvites() {
  return useQuery({
    queryKey: INVITES_KEY,
    queryFn: ({ signal }) => readRest({ url: INVITES_KEY[0], signal }, readInvites),
    select: pending,
    retry: 1,
    staleTime: MINUTE_MS,
  });
}

export const useAcceptGroupInvite = () => useAnswer('PUT', 'accept-group-invite');
export const useDeclineGroupInvite = () => useAnswer('DELETE', 'decline-group-invite');

function useAnswer(method: 'PUT' | 'DELETE', op: string) {
  const queryClient = useQueryClient();
  return useMutation({
    async mutationFn(inviteId: string) {
      await sendRest({ method, url: restPath`/skyhub/v1/my/invites/${inviteId}/` });
      for (const queryKey of [INVITES_KEY, EVENTS_KEY, GROUPS_KEY, PRINTERS_KEY]) {
        void queryClient.invalidateQueries({ queryKey });
      }
    },
    meta: { failure: { op } },
  });
}
