import { useMemo } from 'react';

import { useStagedNatsAsset } from '../../../media/useNatsAsset';
import { pickAsset } from '../../../realtime/assets/printAssets';
import { usePrinterRealtime } from '../../../realtime/PrinterNatsProvider';
import { useBroadcastWaitExpired, useNatsData } from '../../../realtime/broadcasts/useNatsData';
import type { HeroPrint } from './heroPrint';

export type HeroPicture = { state: 'ready'; uri: string } | { state: 'pending' | 'failed' | 'none'; uri: null };

/** The picture of the shown print's job. */
export function useHeroPicture({ jobGuid, thumbnailUri, isLoading }: HeroPrint): HeroPicture {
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
    if (uri !== null) return { state: 'ready', uri };
    if (asset.isError) return { state: 'failed', uri };
    const isPending = isLoading || asset.isLoading || (isLinkAwaited && !hasWaitedLong);
    return { state: isPending ? 'pending' : 'none', uri };
  }, [uri, asset.isError, asset.isLoading, isLoading, isLinkAwaited, hasWaitedLong]);
}
