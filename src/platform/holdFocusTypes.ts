import type { HostInstance } from 'react-native';

/** Keeps the keyboard in an open sheet, of which the view is a direct part. The returned function lets it go. */
export type HoldFocus = (part: HostInstance) => () => void;
