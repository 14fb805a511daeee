/*
 * Holds the splash screen until the app is ready, then hides it before reporting the first
 * picture, for which other work may wait.
 */
import * as SplashScreen from 'expo-splash-screen';
import { useEffect } from 'react';

import { firstPictureIsDrawn } from '../platform/firstPicture';

export function holdSplashScreen(): void {
  SplashScreen.preventAutoHideAsync().catch(() => {}); // already gone: there is nothing to hold
}

export function useSplashScreen(isReady: boolean): void {
  useEffect(() => {
    if (!isReady) return;
    SplashScreen.hide();
    firstPictureIsDrawn();
  }, [isReady]);
}
