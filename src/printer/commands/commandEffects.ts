/*
 * Predicates over the stored broadcasts that tell whether a command has done its work, matching
 * the print, job or notification by its guid or key so that news about another one does not count.
 */
import type { NatsDataState } from '../../realtime/broadcasts/dataStore';
import { natsPrintState, normalizeNotificationEventsFromNats } from '../model/normalizeNats';

/** Whether the printer's broadcasts show what a command asked for. */
export type CommandEffect<Variable = string> = (data: NatsDataState, variable: Variable) => boolean;

export const isJobStarted: CommandEffect = ({ status }, jobGuid) => natsPrintState(status)?.jobGuid === jobGuid;

export const isPrintPaused: CommandEffect = ({ status }, printGuid) => {
  const print = natsPrintState(status);
  return print?.guid === printGuid && ['substatePausing', 'substatePaused'].includes(print.substate.case ?? '');
};

export const isPrintResumed: CommandEffect = ({ status }, printGuid) => {
  const print = natsPrintState(status);
  return print?.guid === printGuid && print.substate.case === 'substatePrint';
};

/**
 * Another print, or no print at all, counts as aborted too, so a missing status gives true here
 * but false for pausing and resuming.
 */
export const isPrintAborted: CommandEffect = ({ status }, printGuid) => {
  const print = natsPrintState(status);
  return print?.guid !== printGuid || print.substate.case === 'substateAborting';
};

export const isNotificationGone: CommandEffect<{ key: string }> = ({ notificationEvents }, { key }) =>
  normalizeNotificationEventsFromNats(notificationEvents).every((event) => event.key !== key);
