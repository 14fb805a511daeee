import { use } from 'react';
import { ActivityIndicator, type ActivityIndicatorProps } from 'react-native';

import { IsSeen } from './IsSeen';

/**
 * For what may wait long beside the screen: a spinner that nobody sees rests, since each picture of it costs. Without a
 * label, something around it says that there is work to wait for.
 */
export function Spinner(props: ActivityIndicatorProps) {
  const isLabelled = props.accessibilityLabel !== undefined;
  return <ActivityIndicator aria-hidden={!isLabelled} {...props} animating={use(IsSeen)} hidesWhenStopped={false} />;
}
