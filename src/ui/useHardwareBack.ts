import { NavigationContext } from '@react-navigation/native';
import { use, useEffect } from 'react';

import { addBackListener } from '../platform/back';
import type { BackListener } from '../platform/backTypes';
import { useLatest } from './useLatest';

/**
 * Takes the system back button while the caller is mounted, and its screen, if it is part of one, is in front. A handler
 * that returns true ends the press.
 */
export function useHardwareBack(handler: BackListener): void {
  const screen = use(NavigationContext);
  const latest = useLatest(() => (screen?.isFocused() ?? true) && handler());
  useEffect(() => addBackListener(() => latest.current()), [latest]);
}
