import type { HoldFocusInPlace, KeepPlace, LeadToHeading } from './screenFocusTypes';

// Phones tell their screen readers of new screens, and know the way back.
export const leadToHeading: LeadToHeading = () => {};
export const keepPlace: KeepPlace = () => () => {};
export const holdFocusInPlace: HoldFocusInPlace = () => () => {};
