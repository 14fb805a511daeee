/*
 * Sets the DOM property inert on the view's own element in a layout effect, so a change takes hold
 * before the browser paints.
 */
import { useLayoutEffect, useRef } from 'react';
import { View } from 'react-native';

import type { InertViewProps } from './InertViewTypes';

export function InertView({ inert, ...props }: InertViewProps) {
  const view = useRef<View>(null);
  // react-native-web does not pass the attribute on
  useLayoutEffect(() => {
    (view.current as unknown as HTMLElement).inert = inert;
  }, [inert]);
  return <View {...props} aria-hidden={inert} ref={view} />;
}
