import type { NatsStatus } from '../../realtime/dataStore';

/** Whether the printer's status shows what a command asked for. */
export type PrintEffect = (status: NatsStatus, guid: string) => boolean;

function printIn({ state }: NatsStatus) {
  return state.case === 'statePrint' ? state.value : null;
}

export const isJobStarted: PrintEffect = (status, jobGuid) => printIn(status)?.jobGuid === jobGuid;

export const isPrintPaused: PrintEffect = (status, printGuid) => {
  const print = printIn(status);
  return print?.guid === printGuid && ['substatePausing', 'substatePaused'].includes(print.substate.case ?? '');
};

export const isPrintResumed: PrintEffect = (status, printGuid) => {
  const print = printIn(status);
  return print?.guid === printGuid && print.substate.case === 'substatePrint';
};

export const isPrintAborted: PrintEffect = (status, printGuid) => {
  const print = printIn(status);
  return print?.guid !== printGuid || print.substate.case === 'substateAborting';
};
