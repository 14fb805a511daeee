import { timestampDate, type Timestamp } from '@bufbuild/protobuf/wkt';

import type { Print } from '../../../protocol/velmarin/devlane/shared/v1/print_pb';
import type { NatsPhysicalStatus, NatsStatus } from '../../../realtime/broadcasts/dataStore';
import { isFinished, normalizeReadinessFromNats, normalizeStatusFromNats } from '../../../printer/model/normalizeNats';
import {
  normalizeBuildPlatformFromNats,
  normalizeCoverClosedFromNats,
  normalizeTankFromNats,
} from '../../../printer/model/normalizeNatsConsumables';
import { natsPrintState } from '../../../printer/model/normalizeNatsPrints';
import type { NormalizedLastPrint, NormalizedStatus } from '../../../printer/model/normalizedStatus';
import { refinedStatus } from '../../../printer/model/printerModel';

interface JobOwner {
  readonly jobGuid: string;
  /** Null where the printer names nobody. */
  readonly username: string | null;
}

/** What the drawer knows of one realtime printer. */
export interface DrawerStatusEntry {
  readonly status: NatsStatus | null;
  /** The same as the printer's own page shows it, with what has to be confirmed or closed first. */
  readonly shown: NormalizedStatus | null;
  /** How the print has ended that the printer calls finished; null while that is not known. */
  readonly lastOutcome: NormalizedLastPrint['outcome'] | null;
  /** Until when the status is known to have been so. Only of interest while it is stale. */
  readonly updatedAt: Date | null;
  /** `idle` until the printer's turn comes, `offline` when it was found unreachable; its status is then gone. */
  readonly phase: 'idle' | 'loading' | 'live' | 'offline';
  /** Nobody is listening who would hear of a change. */
  readonly stale: boolean;
  /** When the latest print that was seen here began or ended; 0 without one. */
  readonly lastPrintAt: number;
  readonly jobOwner: JobOwner | null;
  /** The job whose owner was looked for last, and in vain. */
  readonly ownerMiss: string | null;
  /** The job that a finished printer finished; empty when its history is, null while that is not known. */
  readonly finishedJobGuid: string | null;
}

export const UNKNOWN_ENTRY: DrawerStatusEntry = Object.freeze({
  status: null,
  shown: null,
  lastOutcome: null,
  updatedAt: null,
  phase: 'idle',
  stale: false,
  lastPrintAt: 0,
  jobOwner: null,
  ownerMiss: null,
  finishedJobGuid: null,
});

/** Stands for the job of a finished printer whose history has not been read yet. */
export const FINISHED_JOB_UNREAD = '#finished-unread';

export function natsShownStatus(
  status: NatsStatus | null,
  physicalStatus: NatsPhysicalStatus | null,
): NormalizedStatus | null {
  const reported = normalizeStatusFromNats(status);
  if (!reported) return null;
  const buildPlatform = normalizeBuildPlatformFromNats(physicalStatus);
  const tank = normalizeTankFromNats(physicalStatus);
  const coverClosed = normalizeCoverClosedFromNats(physicalStatus);
  const readiness = normalizeReadinessFromNats(status);
  return refinedStatus('nats', { status: reported, buildPlatform, tank }, readiness, coverClosed, 'capable');
}

export function natsPrintingJobGuid(status: NatsStatus | null): string | null {
  const print = natsPrintState(status);
  return print?.jobGuid || print?.activePrint?.jobGuid || null;
}

/** The job that decides whose print the printer holds, at work or finished; empty or null for none. */
export function natsOwnedJob(status: NatsStatus | null, finishedJobGuid: string | null): string | null {
  return natsPrintingJobGuid(status) ?? (isFinished(status) ? (finishedJobGuid ?? FINISHED_JOB_UNREAD) : null);
}

/** When the print began or ended; 0 without one. */
export function natsPrintAt(print: Print | null | undefined): number {
  return Math.max(timeOf(print?.printFinishedDate), timeOf(print?.printStartDate));
}

function timeOf(timestamp: Timestamp | undefined): number {
  return (timestamp && timestampDate(timestamp).getTime()) || 0;
}
