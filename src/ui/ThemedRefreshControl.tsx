import { useState } from 'react';
import type { RefreshControlProps } from 'react-native';

import { sleep } from '../lib/sleep';
import { RefreshControl } from '../platform/RefreshControl';
import { useThemeColors } from './theme/themeStore';

/** A spinner that only flashes looks like a pull that did nothing. */
const MIN_SPINNER_MS = 400;

export interface ThemedRefreshControlProps extends Omit<RefreshControlProps, 'onRefresh' | 'refreshing'> {
  onRefresh: () => Promise<unknown>;
}

export function ThemedRefreshControl({ onRefresh, ...control }: ThemedRefreshControlProps) {
  const colors = useThemeColors();
  const [refreshing, setRefreshing] = useState(false);

  async function refresh() {
    setRefreshing(true);
    // What is refreshed tells of its own failure.
    await Promise.allSettled([onRefresh(), sleep(MIN_SPINNER_MS)]);
    setRefreshing(false);
  }

  return (
    <RefreshControl
      {...control}
      refreshing={refreshing}
      onRefresh={() => void refresh()}
      tintColor={colors.accent}
      colors={[colors.accent]}
      progressBackgroundColor={colors.card}
    />
  );
}
