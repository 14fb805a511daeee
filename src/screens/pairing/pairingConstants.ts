import { Easing } from 'react-native-reanimated';

/** The bar at the bottom, the tray for the code and the tray of the success look like one surface that changes shape. */
export const TRAY_TOP = 56;
export const TRAY_RADIUS = 48;
export const BAR_RADIUS = 24;
export const MORPH_MS = 460;
export const GLIDE = Easing.bezier(0.22, 1, 0.36, 1);

/** Characters of a pairing code. */
export const CODE_LEN = 4;

/** How long the white flash over a recognised code fades. */
export const FLASH_MS = 650;

export const BAR_REVEAL_DELAY_MS = 560;
