import { useNavigation } from '@react-navigation/native';

import { useGoBack } from '../../ui/useGoBack';

/** Where the pairing screens lead: back, or home with the new printer. */
export function usePairingExits() {
  const navigation = useNavigation();
  return {
    onCancel: useGoBack(),
    onPaired: (serial: string) =>
      navigation.getParent()?.navigate('Home', { pairPrinterSerial: serial }, { pop: true }),
  };
}
