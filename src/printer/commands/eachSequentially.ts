import { throwIfAborted } from '../../lib/aborted';

/** Runs the step on one item after another. Gives the items whose step failed. */
export async function eachSequentially<Item>(
  items: readonly Item[],
  step: (item: Item) => Promise<unknown>,
  signal?: AbortSignal,
): Promise<{ failed: Item[] }> {
  const failed: Item[] = [];
  for (const item of items) {
    throwIfAborted(signal);
    try {
      await step(item);
    } catch (error) {
      if (signal?.aborted) throw error;
      failed.push(item);
    }
  }
  return { failed };
}
