/*
 * Gives the app one toast store through context and draws the overlay after the children.
 */
import { createContext, useContext, useState, type ReactNode } from 'react';

import { reportUserFacingFailure } from '../../telemetry/failureReport';
import { ToastOverlay } from './ToastOverlay';
import { createToastStore, type ToastStore } from './toastStore';

export type { ToastOptions, ToastVariant } from './toastStore';

const ToastContext = createContext<ToastStore | null>(null);

/** Shows toasts above its children. */
export function ToastProvider({ children }: { children: ReactNode }) {
  // The initialiser runs once per mounted provider, so later renders keep the same store and its
  // toasts.
  const [toasts] = useState(() => createToastStore(reportUserFacingFailure));
  return (
    <ToastContext value={toasts}>
      {children}
      <ToastOverlay toasts={toasts} />
    </ToastContext>
  );
}

/**
 * The store object stays the same as toasts come and go, so callers do not render again for them.
 */
export function useToast(): Pick<ToastStore, 'showToast' | 'hideToast' | 'dropPassing'> {
  const toasts = useContext(ToastContext);
  if (!toasts) {
    throw new Error('useToast must be used within ToastProvider');
  }
  return toasts;
}
