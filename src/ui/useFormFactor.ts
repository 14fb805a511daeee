import { useSyncExternalStore } from 'react';
import { Dimensions } from 'react-native';

/** Widest main column of a tablet layout. */
export const TABLET_CONTENT_MAX_WIDTH = 600;

const TABLET_MIN_WIDTH = 768;
const PHONE_MIN_WIDTH = 360;

interface FormFactor {
  isTablet: boolean;
  /** Pictures beside texts must leave them room. */
  isNarrow: boolean;
}

const NARROW_PHONE: FormFactor = { isTablet: false, isNarrow: true };
const PHONE: FormFactor = { isTablet: false, isNarrow: false };
const TABLET: FormFactor = { isTablet: true, isNarrow: false };

function subscribe(listener: () => void) {
  const subscription = Dimensions.addEventListener('change', listener);
  return () => subscription.remove();
}

function current(): FormFactor {
  const { width } = Dimensions.get('window');
  if (width >= TABLET_MIN_WIDTH) return TABLET;
  return width < PHONE_MIN_WIDTH ? NARROW_PHONE : PHONE;
}

export function useFormFactor(): FormFactor {
  return useSyncExternalStore(subscribe, current, current);
}
