/*
 * Holds a per-user map from run guid to vote, written as JSON and checked entry by entry when it
 * is read back.
 */
import { createPersistedStore, usePersistedValue } from '../platform/persistedStore';
import type { PrintSuccessVote } from '../printer/model/normalizedStatus';

export type PrintVotes = Readonly<Record<string, PrintSuccessVote>>;

const isVote = (value: unknown): value is PrintSuccessVote => value === 'SUCCESS' || value === 'FAILURE';

/** What the user has said of his prints on this phone, by the guid of the run. */
export const PrintVotesStore = createPersistedStore<PrintVotes>({
  whose: 'user',
  key: 'printVotes',
  initial: {},
  parse(text) {
    const stored: unknown = JSON.parse(text);
    // The type of null is also 'object', and Object.entries throws on null, so it is ruled out
    // separately.
    if (typeof stored !== 'object' || stored === null) return {};
    // Entries that hold no known vote are dropped and the rest kept: {"a":"SUCCESS","b":1} gives
    // {"a":"SUCCESS"}.
    return Object.fromEntries(
      Object.entries(stored).filter((entry): entry is [string, PrintSuccessVote] => isVote(entry[1])),
    );
  },
  serialise: (votes) => JSON.stringify(votes),
});

export const initPrintVotesStore = PrintVotesStore.init;
export const resetPrintVotesStore = PrintVotesStore.reset;
export const useLocalPrintVotes = () => usePersistedValue(PrintVotesStore);
