import { useSyncExternalStore } from 'react';
import { Dimensions } from 'react-native';

/** Widest main column of a tablet layout. */
export const TABLET_CONTENT_MAX_WIDTH = 600;

const TABLET_MIN_WIDTH = 768;
const PHONE_MIN_WIDTH = 360;
/** A phone held upright is less wide, also while its keyboard leaves it no height. */
const SIDEWAYS_MIN_WIDTH = 480;
const SIDEWAYS_MAX_HEIGHT = 500;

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
  if (width >= TABLET_MIN_WIDTH && !isSideways()) return TABLET;
  return width < PHONE_MIN_WIDTH ? NARROW_PHONE : PHONE;
}

export function useFormFactor(): FormFactor {
  return useSyncExternalStore(subscribe, current, current);
}

function isSideways(): boolean {
  const { width, height } = Dimensions.get('window');
  return width >= SIDEWAYS_MIN_WIDTH && height <= SIDEWAYS_MAX_HEIGHT;
}

/** Whether a phone is held sideways: what stands above and below a list must then be low, or the list has no room. */
export function useIsSideways(): boolean {
  return useSyncExternalStore(subscribe, isSideways, isSideways);
}
