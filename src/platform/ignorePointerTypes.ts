import type { HostInstance } from 'react-native';

/** For a list that scrolls, at each step: what moves past under a resting mouse is not meant. */
export type IgnorePointer = (content: HostInstance) => void;
