/*
 * Runs the camera hook against a faked permission that the tests change midway. The faked
 * functions read it on each call, so a new answer counts from the next reading on.
 */
import { act, renderHook } from '@testing-library/react-native';
import { Camera, type PermissionResponse, type PermissionStatus } from 'expo-camera';
import { AppState } from 'react-native';

import { useCameraAccess } from './useCameraAccess';

let told: PermissionResponse;
const tell = (status: string, canAskAgain = true) => {
  told = { status: status as PermissionStatus, granted: status === 'granted', canAskAgain, expires: 'never' };
};

test('a permission that has run out is asked for again, a refusal is not doubted', async () => {
  jest.spyOn(Camera, 'getCameraPermissionsAsync').mockImplementation(async () => told);
  jest.spyOn(Camera, 'requestCameraPermissionsAsync').mockImplementation(async () => told);
  const listen = jest.spyOn(AppState, 'addEventListener');
  // allowed for one time only, some time ago
  tell('denied');
  const { result } = await renderHook(useCameraAccess);
  // Denied, but the system may still ask, so it counts as undecided until the user has refused in
  // this hook.
  expect(result.current.access).toBe('undecided');
  await act(() => result.current.ask());
  expect(result.current.access).toBe('denied');

  // Plays the return to the app by calling the registered listeners, which makes the hook read the
  // permission again.
  const comeBack = () => act(async () => listen.mock.calls.forEach(([, onChange]) => onChange('active')));
  await comeBack();
  // The system's answer is the same as at the start; the remembered refusal makes the difference.
  expect(result.current.access).toBe('denied');
  tell('granted');
  await comeBack();
  expect(result.current.access).toBe('granted');
});

test('where the system no longer asks, there is no question', async () => {
  tell('denied', false);
  jest.spyOn(Camera, 'getCameraPermissionsAsync').mockImplementation(async () => told);
  const { result } = await renderHook(useCameraAccess);
  expect(result.current.access).toBe('denied');
});
