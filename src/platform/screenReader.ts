/*
 * Tells the listener of each screen reader change and of the state at the start, which is asked
 * for after subscribing and dropped once unsubscribed.
 */
import { AccessibilityInfo } from 'react-native';

import type { SubscribeScreenReader } from './screenReaderTypes';

export const subscribeScreenReader: SubscribeScreenReader = (listener) => {
  let isSubscribed = true;
  const subscription = AccessibilityInfo.addEventListener('screenReaderChanged', listener);
  AccessibilityInfo.isScreenReaderEnabled().then(
    (isOn) => isSubscribed && listener(isOn),
    () => {}, // not known: nobody is told
  );
  return () => {
    isSubscribed = false;
    subscription.remove();
  };
};
