import { errorText } from '../../lib/errorText';
import { retry } from '../../lib/retry';
import { sleep } from '../../lib/sleep';
import { isAuthFailure, stopStream } from '../../skyhub/liveStreams';
import { webrtcLog } from '../../telemetry/appLog';

/** A new stream waits so long for the end of the last one: a printer has one camera. */
const STOP_WAIT_MS = 2000;

const underWay = new Set<Promise<void>>();

/** Tells the service that nobody watches any more. A camera that films unseen would be a breach of trust, so it insists. */
export function stopWatching(streamId: string): void {
  const stop = retry(() => stopStream(streamId), {
    maxAttempts: 4,
    delayFactorMs: 500,
    retryIf: (error) => !isAuthFailure(error),
  })
    .then(
      () => webrtcLog.log(`viewer/stop sent for ${streamId}`),
      (error: unknown) => webrtcLog.warn(`viewer/stop failed for ${streamId}: ${errorText(error)}`),
    )
    .finally(() => underWay.delete(stop));
  underWay.add(stop);
}

/** Ends when the streams of before are stopped, or after a while. */
export async function untilStopped(): Promise<void> {
  if (underWay.size > 0) await Promise.race([Promise.all(underWay), sleep(STOP_WAIT_MS)]);
}
