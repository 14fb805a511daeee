import type { HostInstance } from 'react-native';

/**
 * Keeps the keyboard in an open sheet, of which the view is a direct part, and tells screen readers what it is called.
 * The returned function lets the keyboard go.
 */
export type HoldFocus = (part: HostInstance, label: string) => () => void;
