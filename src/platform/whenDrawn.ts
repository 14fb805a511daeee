import { scheduleOnRN, scheduleOnUI } from 'react-native-worklets';

import type { WhenDrawn } from './whenDrawnTypes';

/** Who asks for the next frame. One question serves them all. */
let waiting = new Set<(atMs: number) => void>();

/** The thread that draws knows the time of its frames. A timer of the scripts is late when they are busy after one. */
export const whenDrawn: WhenDrawn = (tell) => {
  const all = waiting;
  if (all.size === 0) {
    // React Native shows a change only after the last microtask of its task. So the next task has to ask, and what comes
    // back from that thread is the next one.
    scheduleOnUI(() => {
      'worklet';
      scheduleOnRN(askForFrame);
    });
  }
  all.add(tell);
  return () => void all.delete(tell);
};

function askForFrame() {
  const all = waiting;
  waiting = new Set();
  const tellAll = (atMs: number) => all.forEach((tell) => tell(atMs));
  scheduleOnUI(() => {
    'worklet';
    // the first of these frames shows the change, and when the next one begins, it has been drawn
    requestAnimationFrame(() => requestAnimationFrame((atMs) => scheduleOnRN(tellAll, atMs)));
  });
}
