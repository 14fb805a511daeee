import { createNativeStackNavigator } from '@react-navigation/native-stack';
import type { ComponentType } from 'react';

import { ErrorBoundary } from './ErrorBoundary';
import type { Routes } from './route';

/** The navigator of a table of routes, each with an error boundary of its own. The screens draw their own headers. */
export function createRouteStack(routes: Routes): ComponentType {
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
        screenLayout={({ children, route }) => <ErrorBoundary name={route.name}>{children}</ErrorBoundary>}
      >
        {screens}
      </Stack.Navigator>
    );
  };
}
