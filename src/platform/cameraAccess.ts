import { Camera, type PermissionResponse } from 'expo-camera';
import { Platform } from 'react-native';

/** `undecided`: the system can be asked. */
export type CameraAccess = 'granted' | 'denied' | 'undecided';

/** A browser says of every camera that it may be asked for again, and then refuses by itself. */
const TELLS_WHETHER_TO_ASK = Platform.OS !== 'web';

const accessFrom = ({ granted, status }: PermissionResponse): CameraAccess => {
  if (granted) return 'granted';
  return status === 'denied' ? 'denied' : 'undecided';
};

/**
 * A permission that was given for one time only is "denied" afterwards, but may be asked for again. The same is said after
 * a refusal: whoever has just refused is not asked again.
 */
export async function readCameraAccess(hasJustRefused: boolean): Promise<CameraAccess> {
  const told = await Camera.getCameraPermissionsAsync();
  const access = accessFrom(told);
  const mayAsk = TELLS_WHETHER_TO_ASK && told.canAskAgain && !hasJustRefused;
  return access === 'denied' && mayAsk ? 'undecided' : access;
}

export const askForCamera = async () => accessFrom(await Camera.requestCameraPermissionsAsync());
