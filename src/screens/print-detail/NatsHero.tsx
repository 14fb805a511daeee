import { useState } from 'react';

import { useNatsAsset } from '../../media/useNatsAsset';
import type { PrintAssetRefs } from '../../realtime/assets/printAssets';
import { PrintHero, type PrintHeroProps } from './PrintHero';

interface NatsHeroProps extends Omit<PrintHeroProps, 'media'> {
  assets: PrintAssetRefs;
}

/** The pictures of a print out of its printer's store. A film is large, so it comes when somebody wants to see it. */
export function NatsHero({ assets, ...hero }: NatsHeroProps) {
  const [isFilmWanted, setIsFilmWanted] = useState(false);
  const image = useNatsAsset(assets.thumbnail, 'thumbnail');
  const snapshot = useNatsAsset(assets.photo, 'photo', { enabled: !image.isLoading });
  const film = useNatsAsset(assets.video, 'video', { enabled: isFilmWanted });
  const media = {
    image,
    snapshot,
    film: { ...film, remoteUri: null },
    onFilmWanted: () => setIsFilmWanted(true),
  };
  return <PrintHero {...hero} media={media} />;
}
