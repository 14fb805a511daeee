import { BottomSheetModalProvider } from '@gorhom/bottom-sheet';
import { type DefaultOptions, QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { render, type RenderOptions } from '@testing-library/react-native';
import { useState, type ComponentType, type ReactElement, type ReactNode } from 'react';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { SafeAreaProvider } from 'react-native-safe-area-context';

import { TextsProvider } from '../i18n/useTranslation';
import { AccentScope } from './theme/themeStore';
import { ToastProvider } from './toast/toast';

interface Options extends Omit<RenderOptions, 'wrapper'> {
  /** Stands between the app's providers and the component, for a navigator or a context of its own. */
  wrapper?: ComponentType<{ children: ReactNode }>;
  /** A client with prepared data; by default an empty one that does not retry. */
  queryClient?: QueryClient;
}

/** Renders a component as the app would: with texts, theme, safe areas, toasts, sheets and a query cache. */
export function renderInApp(component: ReactElement, { wrapper: Inner, queryClient, ...options }: Options = {}) {
  function Wrapper({ children }: { children: ReactNode }) {
    const [client] = useState(() => queryClient ?? createTestQueryClient());
    return (
      <GestureHandlerRootView>
        <AccentScope>
          <TextsProvider>
            <SafeAreaProvider>
              <QueryClientProvider client={client}>
                <ToastProvider>
                  <BottomSheetModalProvider>{Inner ? <Inner>{children}</Inner> : children}</BottomSheetModalProvider>
                </ToastProvider>
              </QueryClientProvider>
            </SafeAreaProvider>
          </TextsProvider>
        </AccentScope>
      </GestureHandlerRootView>
    );
  }
  return render(component, { ...options, wrapper: Wrapper });
}

/** Keeps its data without a timer that would hold the test run open. */
export function createTestQueryClient(queries: DefaultOptions['queries'] = {}): QueryClient {
  return new QueryClient({
    defaultOptions: {
      // a test does not end before its timers
      queries: { retry: false, gcTime: Infinity, ...queries },
      mutations: { retry: false, gcTime: Infinity, networkMode: 'always' },
    },
  });
}
