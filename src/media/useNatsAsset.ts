/*
 * Fetches an object from the connected printer as a query and gives the uri of its file on the
 * device. The staged hook holds the query and leaves progress out, so arriving bytes do not render
 * its caller again; the full hook adds progress and a retry to it.
 */
import { skipToken, useQuery } from '@tanstack/react-query';

import type { AssetKind } from '../realtime/assets/printAssets';
import { usePrinterLink } from '../realtime/commands/usePrinterLink';
import { fetchNatsAssetUri, type AssetReference } from './fetchNatsAssetUri';
import type { Medium } from './medium';
import { useMediaDownloadProgress } from './useMediaDownload';

/** Like `useNatsAsset`, but silent while bytes arrive. */
export function useStagedNatsAsset(
  reference: AssetReference | null,
  kind: AssetKind = 'thumbnail',
  { enabled = true }: { enabled?: boolean } = {},
) {
  const printer = usePrinterLink();
  // An empty name counts as no reference.
  const isEnabled = enabled && printer?.isConnected === true && !!reference?.name;
  // The printer's serial is part of the key, so an object of the same name on another printer is
  // fetched for itself.
  const { data, isError, refetch } = useQuery({
    queryKey: ['nats', 'asset', printer?.natsSerial, reference?.bucket, reference?.name],
    queryFn: printer && reference ? ({ signal }) => fetchNatsAssetUri(printer, reference, kind, { signal }) : skipToken,
    enabled: isEnabled,
    staleTime: Infinity,
    retry: kind === 'video' ? false : 1, // a video's download goes on by itself
    networkMode: 'always',
  });
  // A disabled query has no data either, so without `isEnabled` a printer that is not connected
  // would seem to load for ever.
  return { uri: data ?? null, isLoading: isEnabled && data === undefined && !isError, isError, refetch };
}

/** Brings an object of the current printer's object store onto the device. */
export function useNatsAsset(
  reference: AssetReference | null,
  kind?: AssetKind,
  options?: { enabled?: boolean },
): Medium {
  // Progress is kept under the object's name; `||` turns an empty name into null as well.
  const progress = useMediaDownloadProgress(reference?.name || null);
  const { refetch, ...asset } = useStagedNatsAsset(reference, kind, options);
  return { ...asset, progress, retry: () => void refetch() };
}
