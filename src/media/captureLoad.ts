import { photoOnDemandFailReason } from '../skyhub/photosOnDemand';
import type { AnalyticsEventName } from '../telemetry/analyticsEvents';
import { finishMediaLoad, type MediaLoad, type MediaLoadContext, openMediaLoad } from './mediaLoad';

interface Capture {
  event: AnalyticsEventName;
  context: MediaLoadContext;
  signal: AbortSignal;
  /** What the end of `signal` means. */
  endReason: 'left_screen' | 'feed_lost';
}

/** Measures how a photo that is taken for the user comes to him, or does not. */
export async function measureCapture<Photo>(
  { event, context, signal, endReason }: Capture,
  take: (load: MediaLoad) => Promise<Photo>,
): Promise<Photo> {
  const load = openMediaLoad(event, context);
  signal.addEventListener('abort', () => finishMediaLoad(load, { outcome: 'abandoned', endReason }));
  try {
    const photo = await take(load);
    finishMediaLoad(load, { outcome: 'shown' });
    return photo;
  } catch (error) {
    const otherReason = load.marks.photo_ready === undefined ? 'request_failed' : 'download_failed';
    finishMediaLoad(load, { outcome: 'failed', failReason: photoOnDemandFailReason(error) ?? otherReason });
    throw error;
  }
}
