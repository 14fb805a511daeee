import type { CrashClient } from '../platform/crashClientTypes';

const TIMEOUT_MS = 10_000;

type Feedback = Parameters<CrashClient['captureFeedback']>[0];

/**
 * Sends what the user wrote, and tells whether it got away. The library itself calls everything sent, also without a
 * network; only its transport knows better. The phone's transport keeps on the device what it cannot send yet.
 */
export function deliverFeedback(client: CrashClient, feedback: Feedback): Promise<boolean> {
  const transport = client.getClient()?.getTransport();
  if (!transport) return Promise.resolve(false);
  const { send } = transport;
  return new Promise((resolve) => {
    const end = (isDelivered: boolean) => {
      clearTimeout(timer);
      transport.send = send;
      resolve(isDelivered);
    };
    const timer = setTimeout(() => end(false), TIMEOUT_MS);
    transport.send = (envelope) => {
      const sending = send(envelope);
      const items = envelope[1] as readonly (readonly [{ type?: string }, unknown])[];
      if (items.some(([{ type }]) => type === 'feedback')) {
        sending.then(
          ({ statusCode = 200 }) => end(statusCode < 300),
          () => end(false),
        );
      }
      return sending;
    };
    client.captureFeedback(feedback);
  });
}
