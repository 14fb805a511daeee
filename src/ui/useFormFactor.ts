import { useSyncExternalStore } from 'react';
import { Dimensions } from 'react-native';

/** Widest main column of a tablet layout. */
export const TABLET_CONTENT_MAX_WIDTH = 600;

const TABLET_MIN_WIDTH = 768;

interface FormFactor {
  isTablet: boolean;
}

const PHONE: FormFactor = { isTablet: false };
const TABLET: FormFactor = { isTablet: true };

function subscribe(listener: () => void) {
  const subscription = Dimensions.addEventListener('change', listener);
  return () => subscription.remove();
}

function current(): FormFactor {
  return Dimensions.get('window').width >= TABLET_MIN_WIDTH ? TABLET : PHONE;
}

export function useFormFactor(): FormFactor {
  return useSyncExternalStore(subscribe, current, current);
}
