import { create } from '@bufbuild/protobuf';
import { StateIdleSchema } from '../../src/protocol/velmarin/devlane/shared/v1/state_idle_pb';
import type { BroadcastKey } from '../../src/realtime/services/modelServices';
import type { Contents } from './broadcasts';
import type { Machine } from './machine';

/** The field of a readiness that was added to the protocol later. */
const NEWER_SUBSTATE = 15;

/** The lists that a new printer has had no reason to send. */
export function emptyLists({ queue, history, favourites }: Machine): BroadcastKey[] {
  const lists = { printQueueUpdated: queue, printHistoryUpdated: history, favoritesUpdated: favourites };
  return (Object.keys(lists) as (keyof typeof lists)[]).filter((key) => lists[key].length === 0);
}

/** What the printer says of all that it could say. A list that it `hasSaid` before is said again when it is empty. */
export function saidByHabit(machine: Machine, contents: Contents, hasSaid = (_key: BroadcastKey) => false): Contents {
  const { habits } = machine;
  const unsaid: BroadcastKey[] = [
    ...(habits.omitsEmptyLists ? emptyLists(machine).filter((key) => !hasSaid(key)) : []),
    ...(habits.isHistoryLate ? (['printHistoryUpdated'] as const) : []),
  ];
  const said = Object.fromEntries(Object.entries(contents).filter(([key]) => !unsaid.includes(key as BroadcastKey)));
  const { status } = contents.statusUpdated as { status: object };
  return { ...said, statusUpdated: { status: { ...status, ...stateByHabit(machine) } } as Contents['statusUpdated'] };
}

function stateByHabit({ activity, habits, endedPrint }: Machine): object {
  if (activity === 'finished' && habits.keepsPrint && endedPrint) {
    const { guid, jobGuid } = endedPrint;
    return { state: { case: 'statePrint', value: { guid, jobGuid, activePrint: endedPrint } } };
  }
  if (activity === 'idle' && habits.readiness) {
    const newer = [{ no: NEWER_SUBSTATE, wireType: 2, data: Uint8Array.of(0) }];
    const value = Object.assign(create(StateIdleSchema), habits.readiness === 'unknown' && { $unknown: newer });
    return { state: { case: 'stateIdle', value } };
  }
  return {};
}
