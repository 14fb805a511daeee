import { afterFirstPicture } from './firstPicture';

const RETRY_MS = 30_000;

/** Imports a large library when the app has drawn itself, and tries again while the network does not deliver it. */
export function importLater<T>(importIt: () => Promise<T>, onLoaded: (library: T) => void): void {
  const attempt = async () => {
    let library: T;
    try {
      library = await importIt();
    } catch {
      setTimeout(() => void attempt(), RETRY_MS);
      return;
    }
    onLoaded(library);
  };
  afterFirstPicture(() => void attempt());
}
