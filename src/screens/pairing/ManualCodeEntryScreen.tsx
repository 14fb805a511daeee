import { type RouteProp, useNavigation, useRoute } from '@react-navigation/native';

import { AddPrinterFlow } from './AddPrinterFlow';
import { usePairingExits } from './usePairingExits';

type CodeRoute = RouteProp<{ ManualCodeEntry: { initialCode?: string } | undefined }, 'ManualCodeEntry'>;

/** Adds a printer by a typed code, or by one that came with a link. */
export function ManualCodeEntryScreen() {
  const navigation = useNavigation();
  const { params } = useRoute<CodeRoute>();
  return (
    <AddPrinterFlow
      initialStage="code"
      initialCode={params?.initialCode}
      camera="none"
      onScanRequest={() => navigation.navigate('QRPairing', { screen: 'QRPairingScan' })}
      {...usePairingExits()}
    />
  );
}
