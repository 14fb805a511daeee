export type AnalyticsClient = typeof import('@amplitude/analytics-react-native');

type InitOptions = NonNullable<Parameters<AnalyticsClient['init']>[2]>;

/** What brings the library's events to the service. */
export type AnalyticsTransport = NonNullable<InitOptions['transportProvider']>;

/** Hands over the analytics library when the app has drawn itself. */
export type LoadAnalyticsClient = (onLoaded: (client: AnalyticsClient) => void) => void;
