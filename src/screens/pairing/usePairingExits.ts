import { useNavigation } from '@react-navigation/native';

import { useGoBack } from '../../ui/useGoBack';

/** Where the pairing screens lead. */
export function usePairingExits() {
  const navigation = useNavigation();
  const stack = navigation.getParent();
  return {
    /** One step. */
    onBack: useGoBack(),
    /** Out of all pairing screens, however many lie above each other. */
    onClose() {
      if (!navigation.isFocused()) return;
      if (stack?.canGoBack()) stack.goBack();
      else navigation.navigate('Home');
    },
    /** Home with the new printer. */
    onPaired: (serial: string) => stack?.navigate('Home', { pairPrinterSerial: serial }, { pop: true }),
  };
}

/** Goes to typing the code or to scanning it, and back to the screen that is open for it already. */
export function usePairingWays() {
  const navigation = useNavigation();
  const goTo = (screen: 'QRPairingScan' | 'ManualCodeEntry') => () =>
    navigation.navigate('QRPairing', { screen, pop: true });
  return { scan: goTo('QRPairingScan'), enterCode: goTo('ManualCodeEntry') };
}
