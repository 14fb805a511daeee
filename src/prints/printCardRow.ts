import type { AssetReference } from '../media/fetchNatsAssetUri';
import { resolveMaterialCodeName } from '../printer/catalogue/materials';
import { natsPrintResult } from '../printer/model/normalizeNatsPrints';
import type { PrintResult, StartBlock } from '../printer/model/normalizedStatus';
import { skyhubPrintResult } from '../printer/model/normalizeSkyhub';
import { knownNumber } from '../lib/knownNumber';
import type { Job } from '../protocol/velmarin/devlane/shared/v1/job_pb';
import type { Print } from '../protocol/velmarin/devlane/shared/v1/print_pb';
import type { PrintAsset } from '../protocol/velmarin/devlane/shared/v1/print_asset_pb';
import type { PrintQueueItem } from '../protocol/velmarin/devlane/shared/v1/print_queue_item_pb';
import { type AssetKind, pickAsset } from '../realtime/assets/printAssets';
import type { NatsItemWithJob } from '../realtime/broadcasts/jobCollections';
import type { SkyhubPrint } from '../skyhub/prints';
import type { PrintVotes } from './printVotes';

/** Where the details of a print are read. */
export type PrintTarget =
  | { source: 'nats'; jobGuid: string; printRunGuid?: string; queueItemGuid?: string }
  | { source: 'skyhub'; printRunGuid: string };

/**
 * A print or a job in a list, whatever told of it. It holds plain values only: a list that is mapped again keeps the rows
 * in which nothing has changed.
 */
export interface PrintCardRow {
  /** Also names the row's removal and its card in the group. */
  key: string;
  name: string;
  thumbnailUri?: string | null;
  thumbnailReference?: AssetReference | null;
  postPrintPhotoUri?: string | null;
  postPrintPhotoReference?: AssetReference | null;
  materialName: string;
  volumeMl: number | null;
  /** Of a print that is over, how long it took. */
  estimatedMs: number | null;
  result?: PrintResult | null;
  ownerUsername: string | null;
  navTarget?: PrintTarget | null;
  /** Of the printer itself: without it nothing can be asked of the printer. */
  jobGuid?: string;
  queueItemGuid?: string;
  printGuid?: string;
  startBlock?: StartBlock;
  /** Place in the whole queue, from 1. */
  position?: number;
}

const NO_VOTES: PrintVotes = {};

/** What a job itself tells, in every list. */
export function jobRow(job: Job): Omit<PrintCardRow, 'key'> {
  return {
    name: job.name,
    thumbnailReference: plainAsset(job.assets, 'thumbnail'),
    materialName: resolveMaterialCodeName(job.materialCode, job.materialName),
    volumeMl: knownNumber(job.volumeML),
    estimatedMs: knownNumber(job.totalPrintTimeEstimatedMs),
    ownerUsername: job.user?.username || null,
    ...(job.guid && { jobGuid: job.guid }),
  };
}

/** A job in the printer's queue. */
export function fromNats({ item, job }: NatsItemWithJob<PrintQueueItem>): PrintCardRow {
  const { queueItemGuid } = item;
  return { ...jobRow(job), key: queueItemGuid || job.guid, ...(queueItemGuid && { queueItemGuid }) };
}

/** A print in the printer's own history. */
export function fromNatsHistory({ item: print, job }: NatsItemWithJob<Print>, votes = NO_VOTES): PrintCardRow {
  const run = print.guid ? { printRunGuid: print.guid } : {};
  const plain = jobRow(job);
  return {
    ...plain,
    key: print.guid || job.guid,
    estimatedMs: print.printTimeElapsedMs || print.totalPrintTimeEstimatedMs || plain.estimatedMs,
    postPrintPhotoReference: plainAsset(print.assets, 'photo'),
    result: natsPrintResult(print, votes[print.guid]),
    navTarget: job.guid ? { source: 'nats', jobGuid: job.guid, ...run } : null,
    ...(print.guid && { printGuid: print.guid }),
  };
}

/** A print as the service remembers it. */
export function fromSkyhubHistory(run: SkyhubPrint, votes = NO_VOTES): PrintCardRow {
  return {
    key: run.guid,
    name: run.name || run.user_custom_label || '',
    thumbnailUri: run.print_thumbnail?.thumbnail || null,
    postPrintPhotoUri: run.post_print_photo_url || null,
    materialName: resolveMaterialCodeName(run.material, run.material_name),
    volumeMl: run.volume_ml ?? null,
    estimatedMs: run.elapsed_duration_ms || run.estimated_duration_ms || null,
    result: skyhubPrintResult(run, votes[run.guid]),
    ownerUsername: run.user?.username || null,
    navTarget: { source: 'skyhub', printRunGuid: run.guid },
  };
}

function plainAsset(assets: readonly PrintAsset[], kind: AssetKind): AssetReference | null {
  const reference = pickAsset(assets, kind);
  return reference && { bucket: reference.bucket, name: reference.name };
}
