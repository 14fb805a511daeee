/** The phone's own photos and videos. */
export interface Gallery {
  /** False where files are downloaded, which the browser shows itself. */
  isOfPhone: boolean;
  /** Asks the user for the right to add to it, and for nothing else. */
  allowsAdding: (kind: 'video' | 'image') => Promise<boolean>;
  add: (uri: string) => Promise<void>;
}
