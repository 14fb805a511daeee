/*
 * Requires the analytics library inside the callback given to afterFirstPicture, so importing this
 * module does not load it.
 */
import type { AnalyticsClient, LoadAnalyticsClient } from './analyticsClientTypes';
import { afterFirstPicture } from './firstPicture';

export const loadAnalyticsClient: LoadAnalyticsClient = (onLoaded) =>
  afterFirstPicture(() => onLoaded(require('@amplitude/analytics-react-native') as AnalyticsClient));
