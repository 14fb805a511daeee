/** The SHA-256 digest of a download. */
export interface Sha256 {
  /** Takes the next piece as it arrives. */
  update(piece: Uint8Array): void;
  /** Ends with all pieces in one. */
  digest(whole: Uint8Array<ArrayBuffer>): Promise<Uint8Array>;
}
