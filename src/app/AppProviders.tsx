import { BottomSheetModalProvider } from '@gorhom/bottom-sheet';
import { NavigationContainer } from '@react-navigation/native';
import { QueryClientProvider } from '@tanstack/react-query';
import { StatusBar } from 'expo-status-bar';
import { useEffect, useLayoutEffect, useMemo, type ReactNode } from 'react';
import { AppState, Dimensions, StyleSheet } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { initialWindowMetrics, SafeAreaProvider } from 'react-native-safe-area-context';

import { TextsProvider } from '../i18n/useTranslation';
import { holdFocusInPlace } from '../platform/screenFocus';
import { useTouchWatch } from '../platform/watchTouches';
import { onAppStateChange, queryClient } from '../session/queryClient';
import { trackScreenView } from '../telemetry/analytics';
import { reactNavigationIntegration } from '../telemetry/crashReporting';
import { closeWindows } from '../ui/popup/screenCovers';
import { taps } from '../ui/taps';
import { AccentScope, useThemeColors } from '../ui/theme/themeStore';
import { ToastProvider } from '../ui/toast/toast';
import { GlobalToasts } from './GlobalToasts';
import { linking } from './links/deepLinks';
import { navigationRef } from './navigation/navigationRef';
import { navigationTheme } from './navigation/navigationTheme';

// A browser can only say after the first picture whether a notch or a bar covers the page. It mostly does not.
const { width, height } = Dimensions.get('window');
const FIRST_METRICS = initialWindowMetrics ?? {
  frame: { x: 0, y: 0, width, height },
  insets: { top: 0, right: 0, bottom: 0, left: 0 },
};

/** The frame around every state of the app. It stays mounted while what is inside changes. */
export function AppProviders({ children }: { children: ReactNode }) {
  useEffect(() => {
    const subscription = AppState.addEventListener('change', onAppStateChange);
    return () => subscription.remove();
  }, []);

  useEffect(holdFocusInPlace, []);

  const touchWatch = useTouchWatch(taps);
  return (
    <GestureHandlerRootView {...touchWatch} style={styles.fill}>
      <AccentScope>
        <TextsProvider>
          <QueryClientProvider client={queryClient}>
            <SafeAreaProvider initialMetrics={FIRST_METRICS}>
              <ToastProvider>
                <BottomSheetModalProvider>
                  <Navigation>{children}</Navigation>
                </BottomSheetModalProvider>
                <GlobalToasts />
              </ToastProvider>
            </SafeAreaProvider>
          </QueryClientProvider>
        </TextsProvider>
      </AccentScope>
    </GestureHandlerRootView>
  );
}

const NO_TITLE = { enabled: false };

function Navigation({ children }: { children: ReactNode }) {
  const colors = useThemeColors();
  const theme = useMemo(() => navigationTheme(colors), [colors]);
  // The container's own `onStateChange` passes over a navigator that is there from the start. This tells of each state
  // once, when it is heard before the container's first effect.
  useLayoutEffect(() => navigationRef.addListener('state', followRoute), []);

  return (
    <NavigationContainer
      ref={navigationRef}
      theme={theme}
      linking={linking}
      // a browser's tab would bear the inner name of a route, and "undefined" before the sign-in
      documentTitle={NO_TITLE}
      onReady={() => reactNavigationIntegration.registerNavigationContainer(navigationRef)}
    >
      <StatusBar style={colors.scheme === 'dark' ? 'light' : 'dark'} />
      {children}
    </NavigationContainer>
  );
}

let lastRouteKey: string | undefined;

function followRoute() {
  const route = navigationRef.getCurrentRoute();
  if (!route) return;
  // A browser's own buttons do not ask first: the question about one screen must not stay over another.
  if (lastRouteKey !== undefined && route.key !== lastRouteKey) closeWindows();
  lastRouteKey = route.key;
  trackScreenView(route.name);
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
