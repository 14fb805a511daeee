/*
 * Runs a native stack of two bare screens, one button leading there and one back, inside the
 * navigation container it needs around it.
 */
import { useNavigation } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { View } from 'react-native';

import { FramedButton } from '../../ui/FramedButton';

/**
 * Created outside the component, as a navigator made anew at each render would lose its screens'
 * state.
 */
const Stack = createNativeStackNavigator();

/** The least that opening a screen can take: what the way to a real one is compared with. */
export function StackSamples() {
  return (
    <Stack.Navigator screenOptions={{ headerShown: false }}>
      <Stack.Screen name="Way" component={Way} />
      <Stack.Screen name="Empty" component={Empty} />
    </Stack.Navigator>
  );
}

function Way() {
  // Allows one target, whose name must match a Stack.Screen above.
  const navigation = useNavigation<{ navigate: (name: 'Empty') => void }>();
  return <FramedButton label="Open" testID="open-empty" onPress={() => navigation.navigate('Empty')} />;
}

function Empty() {
  const { goBack } = useNavigation();
  return (
    <View testID="empty-screen">
      <FramedButton label="Back" testID="leave-empty" onPress={goBack} />
    </View>
  );
}
