import { useNavigation } from '@react-navigation/native';

import { AddPrinterFlow } from './AddPrinterFlow';
import { RequestCameraAccess } from './RequestCameraAccess';
import { useCameraAccess } from './useCameraAccess';
import { usePairingExits } from './usePairingExits';

/** Adds a printer by the code on its screen. */
export function QRPairingScreen() {
  const navigation = useNavigation();
  const exits = usePairingExits();
  const { access, ask } = useCameraAccess();
  // A question that flashes up for somebody who has long answered it would only confuse.
  if (access === null) return null;
  if (access === 'undecided') {
    return (
      <RequestCameraAccess
        requestPermission={ask}
        onEnterCode={() => navigation.navigate('QRPairing', { screen: 'ManualCodeEntry' })}
      />
    );
  }
  return <AddPrinterFlow initialStage="scan" camera={access === 'granted' ? 'live' : 'denied'} {...exits} />;
}
