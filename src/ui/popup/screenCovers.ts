import { useSyncExternalStore } from 'react';

import { createListeners } from '../../lib/listeners';
import { taps } from '../taps';

/**
 * The guide and a window lie over everything; only the guide leaves the toasts in sight, which then have to wait. A sheet
 * lies over the screens, the drawer over the home screen.
 */
type CoverKind = 'guide' | 'window' | 'sheet' | 'drawer';

interface Cover {
  kind: CoverKind;
  close: (() => void) | undefined;
}

const covers = new Set<Cover>();
/** What opens once nothing lies over the screens. */
const waiting = new Set<() => void>();
const { subscribe, notify } = createListeners();

/**
 * Tells that something lies over the screens. Call the returned function once when it has gone. `close` is called when
 * something else is to open; what has none, or stays, is waited for.
 */
export function coverScreens(kind: CoverKind, close?: () => void): () => void {
  const cover: Cover = { kind, close };
  covers.add(cover);
  notify();
  if (waiting.size > 0) queueMicrotask(() => covers.has(cover) && close?.());
  return () => {
    covers.delete(cover);
    taps.uncover();
    notify();
    // one window may follow another in the same moment
    if (waiting.size > 0) queueMicrotask(openWaiting);
  };
}

/** Closes what lies over the screens, and opens the next thing as soon as it has gone: never behind a question. */
export function uncoverScreens(open: () => void): void {
  waiting.add(open);
  for (const { close } of [...covers]) close?.();
  openWaiting();
}

/** For a screen that has come to the front by another way. */
export function closeWindows(): void {
  for (const { kind, close } of [...covers]) if (kind !== 'drawer') close?.();
}

function openWaiting(): void {
  if (covers.size > 0) return;
  const open = [...waiting];
  waiting.clear();
  open.forEach((run) => run());
}

const isCoveredBy = (...kinds: CoverKind[]) => [...covers].some(({ kind }) => kinds.includes(kind));

/** Whether the user is busy with something other than a screen, such as a question. */
export const areScreensCovered = () => isCoveredBy('guide', 'window', 'sheet');

const areToastsCovered = () => isCoveredBy('guide', 'window');
const isGuideOpen = () => isCoveredBy('guide');
const isSheetOpen = () => isCoveredBy('sheet');

export function useAreToastsCovered(): boolean {
  return useSyncExternalStore(subscribe, areToastsCovered, areToastsCovered);
}

/** The guide is read from its begin to its end: what the app has to tell comes after it. */
export function useIsGuideOpen(): boolean {
  return useSyncExternalStore(subscribe, isGuideOpen, isGuideOpen);
}

export function useIsSheetOpen(): boolean {
  return useSyncExternalStore(subscribe, isSheetOpen, isSheetOpen);
}
