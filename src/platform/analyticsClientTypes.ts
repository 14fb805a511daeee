export type AnalyticsClient = typeof import('@amplitude/analytics-react-native');

/** Hands over the analytics library when the app has drawn itself. */
export type LoadAnalyticsClient = (onLoaded: (client: AnalyticsClient) => void) => void;
