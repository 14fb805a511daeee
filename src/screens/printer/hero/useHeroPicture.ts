import { useMemo } from 'react';

import { useStagedNatsAsset } from '../../../media/useNatsAsset';
import type { PhotoOnDemand } from '../../../media/usePhotoOnDemand';
import { pickAsset } from '../../../realtime/assets/printAssets';
import { usePrinterRealtime } from '../../../realtime/PrinterNatsProvider';
import { useBroadcastWaitExpired, useNatsData } from '../../../realtime/broadcasts/useNatsData';
import type { HeroPrint } from './heroPrint';

export type HeroPicture =
  /** `takenAt` is null for the drawn picture of a job. `standInUri` is for a picture that cannot be had. */
  | { state: 'ready'; uri: string; takenAt: Date | null; standInUri?: string | null }
  | { state: 'pending' | 'failed' | 'none'; uri: null; takenAt: null };

/** What the printer's camera has seen of the print, else the picture of its job. */
export function useHeroPicture(print: HeroPrint, { photo, isCapturing }: PhotoOnDemand): HeroPicture {
  const { jobGuid, thumbnailUri, modelUri: standInUri, isLoading } = print;
  const link = usePrinterRealtime();
  const jobs = useNatsData((state) => state.jobs);
  const reference = useMemo(() => {
    const job = jobGuid && jobs?.find(({ guid }) => guid === jobGuid);
    return job ? pickAsset(job.assets, 'thumbnail') : null;
  }, [jobs, jobGuid]);
  const asset = useStagedNatsAsset(reference, 'thumbnail');
  const uri = thumbnailUri ?? asset.uri;

  // While the link comes up, the picture is on its way; while it stays down, it is missing.
  const isLinkAwaited = uri === null && jobGuid !== null && link !== null && (!link.isConnected || jobs === null);
  const hasWaitedLong = useBroadcastWaitExpired(isLinkAwaited, jobGuid);

  return useMemo(() => {
    if (photo) return { state: 'ready', ...photo };
    if (uri !== null) return { state: 'ready', uri, takenAt: null, standInUri };
    if (asset.isError && !isCapturing) return { state: 'failed', uri, takenAt: null };
    const isPending = isCapturing || isLoading || asset.isLoading || (isLinkAwaited && !hasWaitedLong);
    return { state: isPending ? 'pending' : 'none', uri, takenAt: null };
  }, [photo, isCapturing, uri, standInUri, asset.isError, asset.isLoading, isLoading, isLinkAwaited, hasWaitedLong]);
}
