/*
 * Fetches the thumbnail, photo and film of a print over the printer's link and hands them to
 * `PrintHero` together with save actions. The photo is held back while the thumbnail loads, and
 * the film until `onFilmWanted` is called. Saving fetches the file anew through `fileOf` and does
 * not reuse what is on show.
 */
import { useState } from 'react';

import { type AssetReference, fetchNatsAssetUri } from '../../media/fetchNatsAssetUri';
import type { Medium } from '../../media/medium';
import { useNatsAsset } from '../../media/useNatsAsset';
import { type ResolveMedia, useSaveMedia } from '../../media/useSaveMedia';
import type { AssetKind, PrintAssetRefs } from '../../realtime/assets/printAssets';
import { useBroadcastWaitExpired } from '../../realtime/broadcasts/useNatsData';
import { usePrinterLink } from '../../realtime/commands/usePrinterLink';
import { PrintHero, type PrintHeroProps } from './PrintHero';

interface NatsHeroProps extends Omit<PrintHeroProps, 'media'> {
  assets: PrintAssetRefs;
}

/** The pictures of a print out of its printer's store. A film is large, so it comes when somebody wants to see it. */
export function NatsHero({ assets, ...hero }: NatsHeroProps) {
  const [isFilmWanted, setIsFilmWanted] = useState(false);
  const link = usePrinterLink();
  const image = useHeroAsset(assets.thumbnail, 'thumbnail');
  const snapshot = useHeroAsset(assets.photo, 'photo', { isNext: image.isLoading });
  const film = useHeroAsset(assets.video, 'video', { isWanted: isFilmWanted });

  // The link and reference are checked when a save runs, so a lost link makes that save fail with
  // an error.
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
        // Nothing here sets this back, so the film stays wanted until the component unmounts.
        onFilmWanted: () => setIsFilmWanted(true),
      }}
    />
  );
}

interface HeroAssetOptions {
  isWanted?: boolean;
  /** Another one comes first. */
  isNext?: boolean;
}

/** Like `useNatsAsset`. What waits for its turn is on its way, too; without a link for a while only. It comes with the link. */
function useHeroAsset(reference: AssetReference | null, kind: AssetKind, options: HeroAssetOptions = {}): Medium {
  const { isWanted = true, isNext = false } = options;
  const isConnected = usePrinterLink()?.isConnected;
  const medium = useNatsAsset(reference, kind, { enabled: isWanted && !isNext });
  // Held up means wanted and named, yet with no file, no load and no error: it waits for its turn
  // or for the link.
  const isHeldUp = isWanted && Boolean(reference?.name) && !(medium.uri || medium.isLoading || medium.isError);
  const hasWaited = useBroadcastWaitExpired(isHeldUp && !isConnected);
  // Once the wait without a link has expired, a held-up thumbnail turns from loading to failed,
  // which also lets the photo stop waiting for it.
  return isHeldUp ? { ...medium, isLoading: !hasWaited, isError: hasWaited } : medium;
}
