import { type RouteProp, useRoute } from '@react-navigation/native';

import { AddPrinterFlow } from './AddPrinterFlow';
import { usePairingExits, usePairingWays } from './usePairingExits';

type CodeRoute = RouteProp<{ ManualCodeEntry: { initialCode?: string } | undefined }, 'ManualCodeEntry'>;

/** Adds a printer by a typed code, or by one that came with a link. */
export function ManualCodeEntryScreen() {
  const { params } = useRoute<CodeRoute>();
  return (
    <AddPrinterFlow
      initialStage="code"
      initialCode={params?.initialCode}
      camera="none"
      onScanRequest={usePairingWays().scan}
      {...usePairingExits()}
    />
  );
}
