import { useState } from 'react';

import { fetchNatsAssetUri } from '../../media/fetchNatsAssetUri';
import { useNatsAsset } from '../../media/useNatsAsset';
import { type ResolveMedia, useSaveMedia } from '../../media/useSaveMedia';
import type { PrintAssetRefs } from '../../realtime/assets/printAssets';
import { usePrinterLink } from '../../realtime/commands/usePrinterLink';
import { PrintHero, type PrintHeroProps } from './PrintHero';

interface NatsHeroProps extends Omit<PrintHeroProps, 'media'> {
  assets: PrintAssetRefs;
}

/** The pictures of a print out of its printer's store. A film is large, so it comes when somebody wants to see it. */
export function NatsHero({ assets, ...hero }: NatsHeroProps) {
  const [isFilmWanted, setIsFilmWanted] = useState(false);
  const link = usePrinterLink();
  const image = useNatsAsset(assets.thumbnail, 'thumbnail');
  const snapshot = useNatsAsset(assets.photo, 'photo', { enabled: !image.isLoading });
  const film = useNatsAsset(assets.video, 'video', { enabled: isFilmWanted });

  const fileOf =
    (kind: 'photo' | 'video', what: string): ResolveMedia =>
    async (signal) => {
      const reference = assets[kind];
      if (!link || !reference) throw new Error(`${what} unavailable`);
      return fetchNatsAssetUri(link, reference, kind, { signal, retry: true, bypassInflight: true });
    };
  const snapshotActions = useSaveMedia(fileOf('photo', 'snapshot'), 'image', 'nats');
  const filmActions = useSaveMedia(fileOf('video', 'timelapse'), 'video', 'nats');
  return (
    <PrintHero
      {...hero}
      media={{
        image,
        snapshot,
        film: { ...film, remoteUri: null },
        snapshotActions: assets.photo ? snapshotActions : undefined,
        filmActions: assets.video ? filmActions : undefined,
        onFilmWanted: () => setIsFilmWanted(true),
      }}
    />
  );
}
