import type { WatchCameraAccess } from './watchCameraAccessTypes';

/** A permission given beside the address of the page counts at once. */
export const watchCameraAccess: WatchCameraAccess = (onChange) => {
  let stop = () => {};
  let isOver = false;
  navigator.permissions
    ?.query({ name: 'camera' as PermissionName })
    .then((permission) => {
      if (isOver) return;
      permission.addEventListener('change', onChange);
      stop = () => permission.removeEventListener('change', onChange);
    })
    .catch(() => {}); // a browser that does not tell is asked when the page opens anew
  return () => {
    isOver = true;
    stop();
  };
};
