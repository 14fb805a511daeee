import type { ViewStyle } from 'react-native';

/** A phone's lists rest where `snapToOffsets` says. */
export const snapTrack = (_inset: number): ViewStyle => ({});
export const snapCard: ViewStyle = {};
