import type { FitText } from './fitTextTypes';

/** The phone's text does it by itself: `adjustsFontSizeToFit`. */
export const fitText: FitText = () => () => {};
