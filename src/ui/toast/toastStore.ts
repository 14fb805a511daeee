import { createListeners } from '../../lib/listeners';
import { isPastSpeaking } from '../../session/sessionGate';
import type { FailureReport } from '../../telemetry/failureReport';

export type ToastVariant = 'info' | 'success' | 'warning' | 'error';

export interface ToastOptions {
  variant?: ToastVariant;
  title?: string;
  message: string;
  /** Milliseconds until the toast hides itself; 0 keeps it until it is hidden or dismissed. */
  duration?: number;
  onPress?: () => void;
  /** Runs when the user removes the toast, not when it hides itself or makes room for another. */
  onDismiss?: () => void;
  /** Sent to crash reporting when the toast is shown. */
  report?: Omit<FailureReport, 'surface'>;
}

export interface ToastEntry {
  id: string;
  variant: ToastVariant;
  title?: string;
  message: string;
  duration: number;
  onPress?: () => void;
  onDismiss?: () => void;
  /** Fading out. */
  dismissing: boolean;
}

export interface ToastStore {
  showToast: (options: ToastOptions) => string;
  hideToast: (id: string) => void;
  /** Drops the toast at once. */
  remove: (id: string) => void;
  /** Drops the toast at once on behalf of the user. */
  dismiss: (id: string) => void;
  /** Drops at once what would hide itself soon: whoever sees the screen next is not the one it was for. */
  dropPassing: () => void;
  subscribe: (listener: () => void) => () => void;
  /** The newest toast, which alone is visible. */
  newest: () => ToastEntry | undefined;
}

const DEFAULT_DURATION_MS = 4000;

let lastId = 0;

export function createToastStore(reportFailure: (report: FailureReport) => void): ToastStore {
  // oldest first; under the newest only sticky ones wait
  let toasts: readonly ToastEntry[] = [];
  const { subscribe, notify } = createListeners();

  function replace(next: readonly ToastEntry[]) {
    toasts = next;
    notify();
  }

  function remove(id: string) {
    if (toasts.some((toast) => toast.id === id)) {
      replace(toasts.filter((toast) => toast.id !== id));
    }
  }

  return {
    showToast({ variant = 'info', duration = DEFAULT_DURATION_MS, report, ...options }) {
      lastId += 1;
      const id = `toast-${lastId}`;
      if (isPastSpeaking()) return id;
      if (report) {
        reportFailure({ ...report, surface: 'toast' });
      }
      const waiting = toasts.filter((toast) => toast.duration === 0 && !toast.dismissing);
      replace([...waiting, { ...options, id, variant, duration, dismissing: false }]);
      return id;
    },

    hideToast(id) {
      const newest = toasts.at(-1);
      if (newest?.id !== id) {
        remove(id);
      } else if (!newest.dismissing) {
        replace([...toasts.slice(0, -1), { ...newest, dismissing: true }]);
      }
    },

    remove,

    dismiss(id) {
      const toast = toasts.find((entry) => entry.id === id);
      // removed first, so that a toast shown by the callback is not mixed up with this one
      remove(id);
      toast?.onDismiss?.();
    },

    dropPassing() {
      replace(toasts.filter(({ duration }) => duration === 0));
    },

    subscribe,

    newest: () => toasts.at(-1),
  };
}
