import { AddPrinterFlow } from './AddPrinterFlow';
import { RequestCameraAccess } from './RequestCameraAccess';
import { useCameraAccess } from './useCameraAccess';
import { usePairingExits, usePairingWays } from './usePairingExits';

/** Adds a printer by the code on its screen. */
export function QRPairingScreen() {
  const exits = usePairingExits();
  const { enterCode } = usePairingWays();
  const { access, ask } = useCameraAccess();
  // A question that flashes up for somebody who has long answered it would only confuse.
  if (access === null) return null;
  if (access === 'undecided') {
    return <RequestCameraAccess requestPermission={ask} onEnterCode={enterCode} onClose={exits.onClose} />;
  }
  return <AddPrinterFlow initialStage="scan" camera={access === 'granted' ? 'live' : 'denied'} {...exits} />;
}
