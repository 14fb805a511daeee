import { onlineManager } from '@tanstack/react-query';
import { useState, useSyncExternalStore } from 'react';
import type { RefreshControlProps } from 'react-native';

import { sleep } from '../lib/sleep';
import { RefreshControl } from '../platform/RefreshControl';
import { useThemeColors } from './theme/themeStore';

/** A spinner that only flashes looks like a pull that did nothing. */
const MIN_SPINNER_MS = 400;

export interface ThemedRefreshControlProps extends Omit<RefreshControlProps, 'onRefresh' | 'refreshing'> {
  onRefresh: () => Promise<unknown>;
}

const isOnline = () => onlineManager.isOnline();

export function ThemedRefreshControl({ onRefresh, ...control }: ThemedRefreshControlProps) {
  const colors = useThemeColors();
  const [refreshing, setRefreshing] = useState(false);
  // What is asked for without a network waits for one, however long that takes.
  const canLoad = useSyncExternalStore(onlineManager.subscribe, isOnline, isOnline);

  async function refresh() {
    setRefreshing(true);
    // What is refreshed tells of its own failure.
    await Promise.allSettled([onRefresh(), sleep(MIN_SPINNER_MS)]);
    setRefreshing(false);
  }

  return (
    <RefreshControl
      {...control}
      refreshing={refreshing && canLoad}
      onRefresh={() => void refresh()}
      tintColor={colors.accent}
      colors={[colors.accent]}
      progressBackgroundColor={colors.card}
    />
  );
}
