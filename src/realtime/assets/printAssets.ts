import type { Job } from '../../protocol/velmarin/devlane/shared/v1/job_pb';
import type { NatsObjectStoreReference } from '../../protocol/velmarin/devlane/shared/v1/nats_object_store_reference_pb';
import type { PrintAsset } from '../../protocol/velmarin/devlane/shared/v1/print_asset_pb';
import type { Print } from '../../protocol/velmarin/devlane/shared/v1/print_pb';

export type AssetKind = 'thumbnail' | 'photo' | 'video';
export type PrintAssetRefs = Record<AssetKind, NatsObjectStoreReference | null>;

const KIND_CASES = { thumbnail: 'kindThumbnail', photo: 'kindPhoto', video: 'kindVideo' } as const;
const EXTENSIONS = { thumbnail: 'png', photo: 'jpg', video: 'mp4' } as const;

/** The first usable object of that kind. */
export function pickAsset(
  assets: readonly PrintAsset[] | null | undefined,
  kind: AssetKind,
): NatsObjectStoreReference | null {
  const asset = assets?.find(
    ({ kind: { case: kindCase }, reference }) => kindCase === KIND_CASES[kind] && reference?.bucket && reference.name,
  );
  return asset?.reference ?? null;
}

/** The thumbnail belongs to the job, photo and video to one print of it. */
export function pickAssetRefs(job: Job | null, print: Print | null): PrintAssetRefs {
  return {
    thumbnail: pickAsset(job?.assets, 'thumbnail'),
    photo: pickAsset(print?.assets, 'photo'),
    video: pickAsset(print?.assets, 'video'),
  };
}

export function extForKind(kind: AssetKind): string {
  return EXTENSIONS[kind];
}
