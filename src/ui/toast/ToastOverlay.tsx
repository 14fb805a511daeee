import { useEffect, useState, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { DECISION_MS } from '../decisionTime';
import { useAreToastsCovered, useIsGuideOpen } from '../popup/screenCovers';
import { TouchCover } from '../TouchCover';
import { useRestAfter } from '../useRestAfter';
import { AnimatedToastItem } from './AnimatedToastItem';
import type { ToastEntry, ToastStore } from './toastStore';
import { ToastView } from './ToastView';

/** The layer over the whole app that holds the newest toast. */
export function ToastOverlay({ toasts }: { toasts: ToastStore }) {
  const { top } = useSafeAreaInsets();
  const latest = useSyncExternalStore(toasts.subscribe, toasts.newest, toasts.newest);
  const newest = useIsGuideOpen() ? undefined : latest;
  const gone = useJustGone(newest);
  const isCovered = useAreToastsCovered();
  // what is pressed now was meant for what lies below, and must not take away a toast that nobody has read
  const { isResting: hasJustCome } = useRestAfter(isCovered ? null : newest?.id);

  return (
    <View pointerEvents="box-none" aria-live="polite" style={[styles.layer, { top: top + 8 }]}>
      <View pointerEvents="box-none" style={styles.column}>
        {newest && (
          <View pointerEvents="box-none">
            <AnimatedToastItem key={newest.id} toast={newest} toasts={toasts} />
            {hasJustCome && <TouchCover />}
          </View>
        )}
        {gone && <PressTrap toast={gone} />}
      </View>
    </View>
  );
}

/** The toast that has just left, by itself, by a touch, or for a newer one. */
function useJustGone(newest: ToastEntry | undefined): ToastEntry | undefined {
  const [shown, setShown] = useState(newest);
  const [gone, setGone] = useState<ToastEntry>();
  if (newest !== shown) {
    setShown(newest);
    if (newest?.id !== shown?.id) setGone(shown);
  }
  useEffect(() => {
    const timer = setTimeout(() => setGone(undefined), DECISION_MS);
    return () => clearTimeout(timer);
  }, [gone]);
  return gone;
}

/** Takes the press that was meant for the toast: it must not reach a button below, nor the next toast. */
function PressTrap({ toast }: { toast: ToastEntry }) {
  return (
    <View aria-hidden importantForAccessibility="no-hide-descendants" style={styles.trap}>
      <View style={styles.invisible}>
        <ToastView {...toast} isSticky={toast.duration === 0} />
      </View>
      <TouchCover />
    </View>
  );
}

const styles = StyleSheet.create({
  layer: { position: 'absolute', left: 12, right: 12, zIndex: 9999 },
  column: { width: '100%', maxWidth: 480, alignSelf: 'center' },
  trap: { position: 'absolute', top: 0, left: 0, right: 0 },
  invisible: { opacity: 0 },
});
