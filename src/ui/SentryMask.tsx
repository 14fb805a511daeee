import type { ViewProps } from 'react-native';

import { PrivacyMask } from '../telemetry/PrivacyMask';

/** A view whose content no picture of the screen shows. What a user typed, or who he is, always stands in one. */
export function SentryMask(props: ViewProps) {
  return <PrivacyMask {...props} />;
}
