import { useState } from 'react';

import type { Medium } from '../../media/medium';
import { useRemoteMedium } from '../../media/useCachedMedia';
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
  const withNewAddress = <Kind extends Medium>(medium: Kind): Kind => ({
    ...medium,
    retry: () => void onRetry().then(medium.retry),
  });
  return (
    <PrintHero
      {...hero}
      media={{
        image: withNewAddress(image),
        snapshot: withNewAddress(snapshot),
        film: withNewAddress({ ...film, remoteUri: timelapseVideoUrl }),
        onFilmWanted: () => setIsFilmWanted(true),
      }}
    />
  );
}
