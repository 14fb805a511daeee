/*
 * Boils raw connection statistics and ICE candidate lines down to short values for the camera's
 * events and for the check that its picture still moves. The functions keep no state, and missing
 * data gives null or "unknown" instead of an error.
 */
import type { ConnectionStat } from '../../platform/liveVideoTypes';

/** How the picture comes: by which kind of local address, and whether through a relay. */
export interface SelectedPair {
  candidateType: string;
  relay: boolean;
}

export function selectedPair(stats: ConnectionStat[]): SelectedPair | null {
  // Without the check for undefined, a missing reference would match the first entry that has no
  // id.
  const find = (wanted: string | undefined) => stats.find(({ id }) => id !== undefined && id === wanted);
  const pairs = stats.filter(({ type }) => type === 'candidate-pair');
  // The transport's own choice wins; only without one do the flags of the pairs count, and after
  // them a pair that has succeeded.
  const transport = stats.find(({ type, selectedCandidatePairId }) => type === 'transport' && selectedCandidatePairId);
  const pair = transport
    ? find(transport.selectedCandidatePairId)
    : (pairs.find(({ selected, nominated }) => selected || nominated) ??
      pairs.find(({ state }) => state === 'succeeded'));
  const local = find(pair?.localCandidateId)?.candidateType;
  const remote = find(pair?.remoteCandidateId)?.candidateType;
  // A local srflx with a remote relay gives candidateType srflx and relay true.
  return local ? { candidateType: local, relay: local === 'relay' || remote === 'relay' } : null;
}

export function candidatePairStates(stats: ConnectionStat[]): string | null {
  return tally(stats.filter(({ type }) => type === 'candidate-pair').map(({ state }) => state ?? 'unknown'));
}

/** Null where the device does not tell. */
export function framesDecoded(stats: ConnectionStat[]): number | null {
  return stats.find(({ type }) => type === 'inbound-rtp')?.framesDecoded ?? null;
}

/** Such as "srflx/udp". */
export function candidateKind(line: string): string {
  // With UDP as the third field and "typ host" further on, the result is "host/udp".
  const fields = line.trim().split(/\s+/);
  const place = fields.indexOf('typ');
  const type = place < 0 ? undefined : fields[place + 1];
  return type ? [type, ...(fields[2] ? [fields[2].toLowerCase()] : [])].join('/') : 'unknown';
}

/** Each word once, with its count: "host/udp:2,srflx/udp:1". */
export function tally(words: readonly string[]): string | null {
  const counts = new Map<string, number>();
  for (const word of words) counts.set(word, (counts.get(word) ?? 0) + 1);
  // Sorted by word, so the same counts give the same text in whatever order they came.
  const texts = [...counts].sort(([a], [b]) => (a < b ? -1 : 1)).map(([word, count]) => `${word}:${count}`);
  return texts.join(',') || null;
}
