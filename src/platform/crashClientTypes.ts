import type { ComponentType } from 'react';
import type { ViewProps } from 'react-native';

export type CrashClient = typeof import('@sentry/react-native');

/** Hands over the crash-reporting library as soon as the platform can afford to load it. */
export type LoadCrashClient = (onLoaded: (client: CrashClient) => void) => void;

/** The view whose content the crash reporter leaves out of its pictures of the screen. */
export type CrashMaskView = () => ComponentType<ViewProps>;
