/*
 * Gives importLater a dynamic import of the analytics library, with onLoaded to receive it.
 */
import type { LoadAnalyticsClient } from './analyticsClientTypes';
import { importLater } from './importLater';

export const loadAnalyticsClient: LoadAnalyticsClient = (onLoaded) =>
  importLater(() => import('@amplitude/analytics-react-native'), onLoaded);
