import { registerRootComponent } from 'expo';
import { Text } from 'react-native';

/** The least that this framework can show: what the start of the real app is compared with. */
function EmptyApp() {
  return <Text testID="empty-app">Hello</Text>;
}

registerRootComponent(EmptyApp);
