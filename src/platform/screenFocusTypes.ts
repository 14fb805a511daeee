import type { HostInstance } from 'react-native';

/** Leads keyboard and screen reader to the heading of a screen that has come to the front, unless they are in it already. */
export type LeadToHeading = (heading: HostInstance) => void;

/** For a screen that is about to be covered. The returned function leads back to where the user was in it. */
export type KeepPlace = () => () => void;

/**
 * When the control that has the keyboard goes away or is switched off, what is left around it takes over: the next key
 * leads on from there, not from the start of the page. The returned function ends this.
 */
export type HoldFocusInPlace = () => () => void;
