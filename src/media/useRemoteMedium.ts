import { skipToken, useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';

import { AssetReadStalledError } from '../realtime/assets/stallGuard';
import { isRemoteUrl, remoteMediaId } from './cacheIdentity';
import { fetchCachedMedia } from './fetchCachedMedia';
import type { Medium } from './medium';
import { useMediaDownloadProgress } from './useMediaDownload';

/** Brings a remote picture or film onto the device, once it is `enabled`. Any other address gives nothing. */
export function useStagedMedia(url: string | null, enabled = true) {
  const remoteUrl = url !== null && isRemoteUrl(url) ? url : null;
  const media = useMemo(() => (remoteUrl === null ? null : remoteMediaId(remoteUrl)), [remoteUrl]);
  const { data, error, isError, errorUpdateCount, refetch } = useQuery({
    queryKey: ['cachedMedia', media?.identity],
    queryFn: remoteUrl === null ? skipToken : ({ signal }) => fetchCachedMedia(remoteUrl, { signal }),
    enabled,
    staleTime: Infinity,
    retry: 1,
    // What is on the device needs no network; what is not is tried again when the network is back.
    networkMode: 'always',
    refetchOnReconnect: true,
  });
  const isSilent = error instanceof AssetReadStalledError;
  return { media, uri: data ?? null, isError, isSilent, hasFailed: errorUpdateCount > 0, refetch };
}

/** A remote picture or film with all that a screen says of it on its way. Nothing is fetched while it is not `enabled`. */
export function useRemoteMedium(url: string | null, enabled = true): Medium {
  const { media, uri, isError, refetch } = useStagedMedia(url, enabled);
  return {
    uri,
    isLoading: url !== null && uri === null && !isError,
    isError,
    progress: useMediaDownloadProgress(media?.key ?? null),
    retry: () => void refetch(),
  };
}
