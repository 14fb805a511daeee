import { useState } from 'react';

import { isFinished } from '../../printer/model/normalizeNats';
import { usePrinterModel } from '../../printer/model/PrinterModelProvider';
import { natsPrintState } from '../../printer/model/normalizeNatsPrints';
import type { Job } from '../../protocol/velmarin/devlane/shared/v1/job_pb';
import type { Print } from '../../protocol/velmarin/devlane/shared/v1/print_pb';
import { type JobSource, resolveJob, runOfJob } from '../../realtime/broadcasts/jobCollections';
import type { NatsStatus } from '../../realtime/broadcasts/dataStore';
import { useBroadcastWaitExpired, useNatsData, useNatsStatus } from '../../realtime/broadcasts/useNatsData';

interface RunInView {
  /** What to show. Null while the printer has not told yet, and when it has no such job or run. */
  shown: { job: Job; print: Print | null } | null;
  /** Nothing more will come of the printer. */
  isMissing: boolean;
  /** The run that is shown. Null for a job that waits. */
  runGuid: string | null;
  /** The printer's status, unless that speaks of no print that goes on. */
  liveStatus: NatsStatus | null;
  /** To be called when the user starts the job here: its next run is then the one to show. */
  expectRun: () => void;
}

interface AskedView {
  jobGuid: string;
  askedRunGuid: string | null;
  queueItemGuid: string | undefined;
  isLeaving: boolean;
}

/**
 * Follows a job from the queue through its run to the history. The screen stays with a run that it has once shown: between
 * two reports of the printer, and while the user's own deletion is under way (`isLeaving`), the last view stands.
 */
export function useRunInView({ jobGuid, askedRunGuid, queueItemGuid, isLeaving }: AskedView): RunInView {
  const status = useLiveStatus();
  const source: JobSource = {
    jobs: useNatsData(({ jobs }) => jobs),
    printHistory: useNatsData(({ printHistory }) => printHistory),
    printQueue: useNatsData(({ printQueue }) => printQueue),
    status,
  };
  const isCaughtUp = useNatsData((state) => state.isCaughtUp);
  const [runGuid, setRunGuid] = useState(askedRunGuid);
  const [runBeforeStart, setRunBeforeStart] = useState<string | null>();
  const [lastShown, setLastShown] = useState<RunInView['shown']>(null);

  // The run of a finished printer is an old one, though its end may be heard a moment later.
  const begun = { ...source, status: isFinished(status) ? null : status };
  const run = runGuid ?? runOfJob(begun, { jobGuid, queueItemGuid }, runBeforeStart);
  if (run && !runGuid) setRunGuid(run);
  const resolution = run === undefined ? { state: 'waiting' as const } : resolveJob(source, jobGuid, run);
  const isFound = resolution.state === 'found';
  if (isFound && (resolution.job !== lastShown?.job || resolution.print !== lastShown.print)) setLastShown(resolution);

  const hasWaited = useBroadcastWaitExpired(!isFound, runGuid);
  // what was in the history has no other place to go to
  const isBetweenReports = lastShown !== null && !lastShown.print?.printFinishedDate;
  const isMissing =
    !isFound && !isLeaving && (hasWaited || (!isBetweenReports && resolution.state === 'missing' && isCaughtUp));
  return {
    shown: isFound ? resolution : isMissing ? null : lastShown,
    isMissing,
    runGuid: run ?? null,
    liveStatus: status,
    expectRun: () => setRunBeforeStart(natsPrintState(status)?.guid ?? null),
  };
}

/** Some printers go on naming a print that is over. */
function useLiveStatus(): NatsStatus | null {
  const status = useNatsStatus();
  const { activePrint } = usePrinterModel();
  const named = natsPrintState(status)?.guid;
  return named && named === activePrint?.guid ? status : null;
}
