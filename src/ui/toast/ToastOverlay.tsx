import { useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { AnimatedToastItem } from './AnimatedToastItem';
import type { ToastStore } from './toastStore';

/** The layer over the whole app that holds the newest toast. */
export function ToastOverlay({ toasts }: { toasts: ToastStore }) {
  const { top } = useSafeAreaInsets();
  const newest = useSyncExternalStore(toasts.subscribe, toasts.newest, toasts.newest);

  return (
    <View pointerEvents="box-none" aria-live="polite" style={[styles.layer, { top: top + 8 }]}>
      {newest && (
        <View pointerEvents="box-none" style={styles.column}>
          <AnimatedToastItem key={newest.id} toast={newest} toasts={toasts} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  layer: { position: 'absolute', left: 12, right: 12, zIndex: 9999 },
  column: { width: '100%', maxWidth: 480, alignSelf: 'center' },
});
