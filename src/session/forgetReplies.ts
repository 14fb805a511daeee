import { queryClient } from './queryClient';
import { queryPersister } from './queryPersistence';

/** Drops what the service has answered, in memory and on the device. What somebody shows is asked for anew. */
export function forgetReplies(): void {
  void queryClient.resetQueries();
  void queryPersister.removeClient();
}
