/*
 * Tells from a printer's status whether a start, pause, resume or abort shows; a start is matched
 * by the job's guid, the others by the print's.
 */
import type { NatsStatus } from '../../realtime/dataStore';
import { natsPrintState } from '../normalizeNats';

/** Whether the printer's status shows what a command asked for. */
export type PrintEffect = (status: NatsStatus, guid: string) => boolean;

export const isJobStarted: PrintEffect = (status, jobGuid) => natsPrintState(status)?.jobGuid === jobGuid;

export const isPrintPaused: PrintEffect = (status, printGuid) => {
  const print = natsPrintState(status);
  return print?.guid === printGuid && ['substatePausing', 'substatePaused'].includes(print.substate.case ?? '');
};

export const isPrintResumed: PrintEffect = (status, printGuid) => {
  const print = natsPrintState(status);
  return print?.guid === printGuid && print.substate.case === 'substatePrint';
};

/**
 * A status with no print, or with another one, counts as aborted, because its guid differs.
 */
export const isPrintAborted: PrintEffect = (status, printGuid) => {
  const print = natsPrintState(status);
  return print?.guid !== printGuid || print.substate.case === 'substateAborting';
};
