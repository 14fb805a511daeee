import { useEffect } from 'react';

import { addBackListener } from '../platform/back';
import type { BackListener } from '../platform/backTypes';
import { useLatest } from './useLatest';

/** Takes the system back button while the caller is mounted; a handler that returns true ends the press. */
export function useHardwareBack(handler: BackListener): void {
  const latest = useLatest(handler);
  useEffect(() => addBackListener(() => latest.current()), [latest]);
}
