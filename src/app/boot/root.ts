import { createRootController } from './rootController';

/** The app's one root. It opens the stored session at once: the device reads while the scripts go on loading. */
export const root = createRootController();

/** Ends when it is known what to show: the signed-in screens, the sign-in, or that the session cannot be opened. */
export const rootIsOpen = new Promise<void>((resolve) => {
  const stop = root.subscribe(({ boot }) => {
    if (boot === 'loading') return;
    stop();
    resolve();
  });
});

root.start();
