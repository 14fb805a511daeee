/*
 * Turns a route table into a navigator component, calling itself for each nested table. Every
 * screen is wrapped twice: outside by its place, which tells whether it is in front, and inside by
 * the error boundary. A fault in a nested screen is therefore caught by that screen's own boundary
 * before the one around its navigator.
 */
import { useIsFocused } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { type ComponentType, type ReactNode, use } from 'react';

import { IsScreenInFront, ScreenPlace } from '../../ui/page/ScreenPlace';
import { ErrorBoundary } from './ErrorBoundary';
import type { Routes } from './route';

/** The navigator of a table of routes, each with an error boundary of its own. The screens draw their own headers. */
export function createRouteStack(routes: Routes): ComponentType {
  // Made once per call and not while rendering: a new navigator on each render would be a new
  // component type, and its screens would lose their state.
  const Stack = createNativeStackNavigator();
  const screens = Object.entries(routes).map(([name, route]) =>
    'nested' in route ? (
      <Stack.Screen key={name} name={name} component={createRouteStack(route.nested)} />
    ) : (
      <Stack.Screen key={name} name={name} getComponent={route.getComponent} />
    ),
  );
  return function RouteStack() {
    return (
      <Stack.Navigator
        screenOptions={{ headerShown: false }}
        screenLayout={({ children, route }) => (
          <RoutePlace>
            <ErrorBoundary name={route.name}>{children}</ErrorBoundary>
          </RoutePlace>
        )}
      >
        {screens}
      </Stack.Navigator>
    );
  };
}

function RoutePlace({ children }: { children: ReactNode }) {
  const isFocused = useIsFocused();
  // Both must hold: a focused screen inside a navigator that is not in front gives false && true,
  // so it does not count as in front.
  const isNavigatorInFront = use(IsScreenInFront);
  return <ScreenPlace isInFront={isNavigatorInFront && isFocused}>{children}</ScreenPlace>;
}
