import { Camera, type PermissionResponse } from 'expo-camera';

/** `undecided`: the system has not asked yet, or was not answered. */
export type CameraAccess = 'granted' | 'denied' | 'undecided';

const accessFrom = ({ granted, status }: PermissionResponse): CameraAccess => {
  if (granted) return 'granted';
  return status === 'denied' ? 'denied' : 'undecided';
};

export const readCameraAccess = async () => accessFrom(await Camera.getCameraPermissionsAsync());

export const askForCamera = async () => accessFrom(await Camera.requestCameraPermissionsAsync());
