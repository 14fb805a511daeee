import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { type ComponentType, Fragment, type ReactNode } from 'react';

import type { Routes } from './route';

/** The navigator of a table of routes, each inside the frame. The screens draw their own headers. */
export function createRouteStack(
  routes: Routes,
  Frame: ComponentType<{ children: ReactNode }> = Fragment,
): ComponentType {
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
        screenLayout={({ children }) => <Frame>{children}</Frame>}
      >
        {screens}
      </Stack.Navigator>
    );
  };
}
