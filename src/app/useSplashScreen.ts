import * as SplashScreen from 'expo-splash-screen';
import { useEffect } from 'react';

export function holdSplashScreen(): void {
  SplashScreen.preventAutoHideAsync().catch(() => {}); // already gone: there is nothing to hold
}

export function useSplashScreen(isReady: boolean): void {
  useEffect(() => {
    if (isReady) SplashScreen.hide();
  }, [isReady]);
}
