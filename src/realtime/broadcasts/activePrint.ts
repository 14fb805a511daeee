import type { Job } from '../../protocol/velmarin/devlane/shared/v1/job_pb';
import type { Print } from '../../protocol/velmarin/devlane/shared/v1/print_pb';
import type { NatsStatus } from './dataStore';

interface ActivePrintInfo {
  activePrint: Print | null;
  printGuid: string | null;
  jobGuid: string | null;
  job: Job | null;
  substate: string | undefined;
}

const NO_ACTIVE_PRINT: ActivePrintInfo = Object.freeze({
  activePrint: null,
  printGuid: null,
  jobGuid: null,
  job: null,
  substate: undefined,
});

/** The print that the printer is working on, with its job. Unset guids arrive as empty texts and count as none. */
export function activePrintOf(jobs: readonly Job[], status: NatsStatus | null): ActivePrintInfo {
  const state = status?.state;
  if (state?.case !== 'statePrint' || !state.value.activePrint) return NO_ACTIVE_PRINT;
  const { activePrint, guid, substate } = state.value;
  const jobGuid = state.value.jobGuid || null;
  return {
    activePrint,
    printGuid: guid || null,
    jobGuid,
    job: (jobGuid && jobs.find((job) => job.guid === jobGuid)) || null,
    substate: substate.case,
  };
}
