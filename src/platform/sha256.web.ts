import { sha256 } from '@noble/hashes/sha2.js';

import type { Sha256 } from './sha256Types';

/** Piece by piece, so that the page can draw in between. */
export function createSha256(): Sha256 {
  const hash = sha256.create();
  return {
    update: (piece) => void hash.update(piece),
    digest: async () => hash.digest(),
  };
}
