import { View } from 'react-native';

import type { InertViewProps } from './InertViewTypes';

/** A view whose content can be put out of reach while it stays drawn. */
export function InertView({ inert, pointerEvents, ...props }: InertViewProps) {
  return <View {...props} aria-hidden={inert} pointerEvents={inert ? 'none' : pointerEvents} />;
}
