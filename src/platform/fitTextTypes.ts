import type { HostInstance } from 'react-native';

/**
 * Makes a text smaller, down to the given share of its size, until it fits into its box. The returned function stops
 * following the box.
 */
export type FitText = (text: HostInstance, minimumScale: number) => () => void;
