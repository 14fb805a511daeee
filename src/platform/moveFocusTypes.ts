import type { HostInstance } from 'react-native';

/** Takes keyboard and screen reader to a view that has just opened. The returned function takes them back. */
export type MoveFocus = (view: HostInstance) => () => void;
