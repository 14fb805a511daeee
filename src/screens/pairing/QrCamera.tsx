import { CameraView } from 'expo-camera';
import { StyleSheet } from 'react-native';

import { prepareCodeReader } from '../../platform/codeReader';

prepareCodeReader();

interface QrCameraProps {
  /** Codes are read only while this is set. */
  scanning: boolean;
  /** The same code can come several times a second. */
  onCode: (text: string) => void;
  onUnavailable: () => void;
}

/** The picture of the back camera, which reads QR codes. */
export function QrCamera({ scanning, onCode, onUnavailable }: QrCameraProps) {
  return (
    <CameraView
      key="qr-pairing-camera-view"
      style={StyleSheet.absoluteFill}
      facing="back"
      barcodeScannerSettings={{ barcodeTypes: ['qr'] }}
      onBarcodeScanned={scanning ? ({ data }) => onCode(data) : undefined}
      onMountError={onUnavailable}
    />
  );
}
