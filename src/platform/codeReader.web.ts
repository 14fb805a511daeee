import { setZXingModuleOverrides } from 'barcode-detector';
import { Asset } from 'expo-asset';

/** Serves the decoder with the app: the library would fetch it from a server of somebody else. */
export const prepareCodeReader = () => {
  // not in package.json: only the version that the library brings along fits it
  const decoder = Asset.fromModule(require('zxing-wasm/reader/zxing_reader.wasm') as number);
  setZXingModuleOverrides({ locateFile: () => decoder.uri });
};
