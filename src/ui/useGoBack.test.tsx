import { act, screen } from '@testing-library/react-native';
import { createNavigationContainerRef, NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { useEffect } from 'react';
import { Text } from 'react-native';

import { renderInApp } from './testing';
import { useGoBack } from './useGoBack';

const Stack = createNativeStackNavigator();
const actions: Record<string, () => void> = {};

function Screen({ route }: { route: { name: string } }) {
  const goBack = useGoBack();
  useEffect(() => {
    actions[route.name] = goBack;
  });
  return <Text>{route.name}</Text>;
}

async function renderStack(initialRouteName: string) {
  const navigation = createNavigationContainerRef<Record<string, undefined>>();
  await renderInApp(
    <NavigationContainer ref={navigation}>
      <Stack.Navigator initialRouteName={initialRouteName}>
        <Stack.Screen name="Home" component={Screen} />
        <Stack.Screen name="Profile" component={Screen} />
        <Stack.Screen name="Appearance" component={Screen} />
      </Stack.Navigator>
    </NavigationContainer>,
  );
  return navigation;
}

describe('back action', () => {
  it('goes one screen back, however often it is tapped', async () => {
    const navigation = await renderStack('Home');
    await act(async () => navigation.navigate('Profile'));
    await act(async () => navigation.navigate('Appearance'));

    await act(async () => {
      actions.Appearance?.();
      actions.Appearance?.();
    });
    expect(navigation.getCurrentRoute()?.name).toBe('Profile');
  });

  it('leads home from a screen that a link opened', async () => {
    const navigation = await renderStack('Profile');
    await act(async () => actions.Profile?.());
    expect(navigation.getCurrentRoute()?.name).toBe('Home');
    expect(screen.getByText('Home')).toBeOnTheScreen();
  });
});
