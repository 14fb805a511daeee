/*
 * Only a listener's literal true takes the press; undefined becomes false, and React Native asks
 * the listener added before.
 */
import { BackHandler } from 'react-native';

import type { AddBackListener } from './backTypes';

export const addBackListener: AddBackListener = (listener) => {
  const subscription = BackHandler.addEventListener('hardwareBackPress', () => listener() === true);
  return () => subscription.remove();
};
