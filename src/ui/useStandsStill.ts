import { useEffect, useState } from 'react';
import { useReducedMotion } from 'react-native-reanimated';

import { getNetworkState } from '../platform/network';
import { subscribeScreenReader } from '../platform/screenReader';

/**
 * Whether still pictures take the place of videos, and pages turn only by the user: on a metered connection, with a
 * screen reader, which would be cut short, and for people who want less motion.
 */
export function useStandsStill(): boolean {
  const [isMetered, setIsMetered] = useState(false);
  const [hasScreenReader, setHasScreenReader] = useState(false);
  const reducedMotion = useReducedMotion();

  useEffect(() => {
    let isShown = true;
    getNetworkState().then(
      ({ expensive }) => isShown && setIsMetered(expensive),
      () => {}, // not known: the videos stay
    );
    const stopListening = subscribeScreenReader(setHasScreenReader);
    return () => {
      isShown = false;
      stopListening();
    };
  }, []);

  return isMetered || hasScreenReader || reducedMotion;
}
