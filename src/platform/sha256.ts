import { CryptoDigestAlgorithm, digest } from 'expo-crypto';

import type { Sha256 } from './sha256Types';

/** Native, and so at the end: a phone's script engine would need a second for a photo, and the screen would stand still. */
export const createSha256 = (): Sha256 => ({
  update() {},
  digest: async (whole) => new Uint8Array(await digest(CryptoDigestAlgorithm.SHA256, whole)),
});
