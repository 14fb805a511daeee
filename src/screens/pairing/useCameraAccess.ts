import { useCallback, useEffect, useRef, useState } from 'react';

import { askForCamera, type CameraAccess, readCameraAccess } from '../../platform/cameraAccess';
import { watchCameraAccess } from '../../platform/watchCameraAccess';

/** Whether the app may use the camera; null until the system has told. */
export function useCameraAccess() {
  const [access, setAccess] = useState<CameraAccess | null>(null);
  const hasRefused = useRef(false);

  useEffect(() => {
    let isOver = false;
    const read = async () => {
      // A camera that cannot be asked for its permission leaves typing the code.
      const told = await readCameraAccess(hasRefused.current).catch(() => 'undecided' as const);
      if (!isOver) setAccess(told);
    };
    void read();
    const stopWatching = watchCameraAccess(() => void read());
    return () => {
      isOver = true;
      stopWatching();
    };
  }, []);

  const ask = useCallback(async () => {
    const answered = await askForCamera().catch(() => null);
    hasRefused.current = answered === 'denied';
    if (answered) setAccess(answered);
  }, []);
  return { access, ask };
}
