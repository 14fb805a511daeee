import { useState } from 'react';

import { fetchCachedMedia } from '../../media/fetchCachedMedia';
import type { Medium } from '../../media/medium';
import { useRemoteMedium } from '../../media/useRemoteMedium';
import { type ResolveMedia, useSaveMedia } from '../../media/useSaveMedia';
import { PrintHero, type PrintHeroProps } from './PrintHero';

interface SkyhubHeroProps extends Omit<PrintHeroProps, 'media'> {
  /** Brings the record with addresses that are signed anew: the old ones may have lapsed. */
  onRetry: () => Promise<unknown>;
}

/** The pictures of a print by the addresses that the service gives. One comes after the other, the film last. */
export function SkyhubHero({ onRetry, ...hero }: SkyhubHeroProps) {
  const { imageUrl, postPrintPhotoUrl, timelapseVideoUrl } = hero.data;
  const [isFilmWanted, setIsFilmWanted] = useState(false);
  const image = useRemoteMedium(imageUrl);
  const snapshot = useRemoteMedium(postPrintPhotoUrl, !image.isLoading);
  const film = useRemoteMedium(timelapseVideoUrl, isFilmWanted || !(image.isLoading || snapshot.isLoading));
  const snapshotActions = useSaveMedia(fileOf(postPrintPhotoUrl, 'snapshot'), 'image', 'skyhub');
  const filmActions = useSaveMedia(fileOf(timelapseVideoUrl, 'timelapse'), 'video', 'skyhub');
  const withNewAddress = <Kind extends Medium>(medium: Kind): Kind => ({
    ...medium,
    retry() {
      medium.retry();
      void onRetry().then(medium.retry); // where the old address has lapsed
    },
  });
  return (
    <PrintHero
      {...hero}
      media={{
        image: withNewAddress(image),
        snapshot: withNewAddress(snapshot),
        film: withNewAddress({ ...film, remoteUri: timelapseVideoUrl }),
        snapshotActions: postPrintPhotoUrl ? snapshotActions : undefined,
        filmActions: timelapseVideoUrl ? filmActions : undefined,
        onFilmWanted: () => setIsFilmWanted(true),
      }}
    />
  );
}

const fileOf =
  (url: string | null, what: string): ResolveMedia =>
  async (signal) => {
    if (!url) throw new Error(`${what} unavailable`);
    return fetchCachedMedia(url, { signal, retry: true, bypassInflight: true });
  };
