import { use } from 'react';
import { ActivityIndicator, type ActivityIndicatorProps } from 'react-native';

import { IsSeen } from './IsSeen';

/** For what may wait long beside the screen: a spinner that nobody sees rests, since each picture of it costs. */
export function Spinner(props: ActivityIndicatorProps) {
  return <ActivityIndicator {...props} animating={use(IsSeen)} hidesWhenStopped={false} />;
}
