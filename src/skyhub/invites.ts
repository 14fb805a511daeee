import { type QueryClient, useMutation, useQuery, useQueryClient } from '@tanstack/react-query';

import { HttpError } from '../lib/http';
import { mainList, needed, record, text, textId, type ValueOf } from '../lib/shapes';
import { askAnew, needNetwork, verdictOn } from '../session/askAnew';
import { readRest } from '../session/readRest';
import { sendRest } from '../session/restClient';
import { restPath } from '../session/restPath';
import { SessionChangedError } from '../session/sessionGate';
import { EVENTS_KEY } from './events';
import { GROUPS_KEY, type PrinterGroup, useGroups } from './groups';
import { PRINTERS_KEY } from './printers';

const invite = record({
  id: needed(textId),
  /** The name of the group. */
  group: text,
});

export const readInvites = record({ results: needed(mainList(invite, 'id')) });

export type GroupInvite = ValueOf<typeof invite>;
type Invites = ValueOf<typeof readInvites>;

export const INVITES_KEY = ['/skyhub/v1/my/invites/'] as const;

const HALF_MINUTE_MS = 30_000;
/** Whoever waits for one has it within half a minute, also when the service takes its time. */
const AWAITED_INTERVAL_MS = 25_000;

const GROUPS_WAIT_MS = 5000;

const pending = ({ results }: Invites) => results;

/** The groups that the user may join. What has just come is not asked again when he comes to look. */
export function useMyGroupInvites({ enabled = true, isAwaited = false } = {}) {
  return useQuery({
    queryKey: INVITES_KEY,
    queryFn: ({ signal }) => readRest({ url: INVITES_KEY[0], signal }, readInvites),
    select: pending,
    retry: 1,
    staleTime: HALF_MINUTE_MS,
    refetchInterval: isAwaited && AWAITED_INTERVAL_MS,
    enabled,
  });
}

export const useAcceptGroupInvite = () => useAnswer('accept');
export const useDeclineGroupInvite = () => useAnswer('decline');

type Answer = 'accept' | 'decline';

/**
 * "closed" and "joined" are of an invitation that was no longer open, in the second case because the user is in the group:
 * by another phone, or by this answer, when its reply got lost and the network's own layers have repeated it.
 */
type Outcome = 'done' | 'closed' | 'joined';

function useAnswer(answer: Answer) {
  const client = useQueryClient();
  // they tell whether he has joined, should the reply get lost
  useGroups();
  return useMutation({
    mutationFn: (invite: GroupInvite) => send(client, invite, answer),
    meta: { failure: { op: `${answer}-group-invite` } },
    onSuccess: (_outcome, { id }) =>
      client.setQueryData<Invites>(
        INVITES_KEY,
        (known) => known && { results: known.results.filter((invite) => invite.id !== id) },
      ),
    onSettled(_outcome, error) {
      if (error instanceof SessionChangedError) return;
      for (const queryKey of [INVITES_KEY, EVENTS_KEY, GROUPS_KEY, PRINTERS_KEY]) {
        void client.invalidateQueries({ queryKey });
      }
    },
  });
}

async function send(client: QueryClient, invite: GroupInvite, answer: Answer): Promise<Outcome> {
  needNetwork();
  const method = answer === 'accept' ? 'PUT' : 'DELETE';
  try {
    await sendRest({ method, url: restPath`/skyhub/v1/my/invites/${invite.id}/` });
    return 'done';
  } catch (error) {
    if (error instanceof SessionChangedError) throw error;
    const wasClosed = error instanceof HttpError && error.status === 404;
    const isClosed =
      wasClosed ||
      (await verdictOn(error, client, INVITES_KEY, (invites: Invites) =>
        invites.results.some(({ id }) => id === invite.id) ? null : true,
      ));
    if (!isClosed) throw error;
    const groups = await askAnew<PrinterGroup[]>(client, GROUPS_KEY, GROUPS_WAIT_MS);
    const isMember = groups?.some(({ name }) => name === invite.group);
    if (!wasClosed && isMember === (answer === 'accept')) return 'done';
    return isMember ? 'joined' : 'closed';
  }
}
