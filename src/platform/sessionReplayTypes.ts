import type { ComponentType } from 'react';
import type { ViewProps } from 'react-native';

/** A plugin of the analytics client that records the screen between `start` and `stop`. */
export interface SessionReplay {
  name?: string;
  type?: 'enrichment';
  start(): Promise<void>;
  stop(): Promise<void>;
}

/** Null where the build has no recorder. */
export type CreateSessionReplay = (sampleRate: number) => SessionReplay | null;

/** A view that can hide its whole content from the recorder; null where the build has none. */
export type ReplayMaskView = () => ComponentType<ViewProps & { mask: 'amp-mask' | 'amp-unmask' | 'amp-block' }> | null;
