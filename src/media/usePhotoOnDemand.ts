/*
 * Takes a photo with the printer's camera, brings it onto the device and measures the way there.
 * The hook runs this as a query that is enabled while somebody looks, and the query's signal goes
 * through both the capture and the download. Leaving the screen or changing the subject cancels
 * the query and so aborts whichever step is running.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';

import { capturePhotoOnDemand } from '../skyhub/photosOnDemand';
import { PRINTERS_KEY } from '../skyhub/printers';
import { AnalyticsEvent } from '../telemetry/analyticsEvents';
import { measureCapture } from './captureLoad';
import { fetchCachedMedia } from './fetchCachedMedia';
import { markMediaLoad, type MediaLoadContext } from './mediaLoad';

export interface PhotoOnDemand {
  photo: { uri: string; takenAt: Date } | null;
  isCapturing: boolean;
}

/**
 * What the printer's camera sees, as one photo on the device. A fresh one is taken whenever somebody begins to look and
 * for each new `subject`; until it is there the last one stays.
 */
export function usePhotoOnDemand(context: MediaLoadContext, subject: string, isSeen: boolean): PhotoOnDemand {
  const { serial } = context;
  const queryClient = useQueryClient();
  // With a stale time of zero, data is old at once, so turning `enabled` on again fetches anew
  // while the last photo stays in `data`. The other triggers are off because each fetch works the
  // camera.
  const { data, isFetching } = useQuery({
    queryKey: [PRINTERS_KEY[0], serial, 'photoondemand', subject],
    queryFn: ({ signal }) => takePhoto(context, signal),
    enabled: isSeen,
    staleTime: 0,
    gcTime: 0,
    retry: false,
    refetchOnWindowFocus: false,
    refetchOnReconnect: false,
  });
  // Disabling a query does not stop a fetch that has begun, so the cleanup cancels it. It still
  // holds the old serial and subject, and therefore hits the fetch that is being left, not the new
  // one.
  useEffect(() => {
    if (!isSeen) return undefined;
    return () => void queryClient.cancelQueries({ queryKey: [PRINTERS_KEY[0], serial, 'photoondemand', subject] });
  }, [queryClient, serial, subject, isSeen]);
  return { photo: data ?? null, isCapturing: isFetching };
}

function takePhoto(context: MediaLoadContext, signal: AbortSignal) {
  return measureCapture(
    { event: AnalyticsEvent.PrinterPhotoLoad, context, signal, endReason: 'left_screen' },
    async (load) => {
      const url = await capturePhotoOnDemand(context.serial, signal);
      markMediaLoad(load, 'photo_ready');
      // Read before the download, so a slow link does not make the photo look newer than it is.
      const takenAt = new Date();
      const uri = await fetchCachedMedia(url, { signal });
      markMediaLoad(load, 'source_ready');
      return { uri, takenAt };
    },
  );
}
