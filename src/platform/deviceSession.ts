import type { DeviceSession } from './deviceSessionTypes';

/** A phone runs the app once, so nobody else can change its session. */
export const deviceSession: DeviceSession = {
  join: () => false,
  begin: () => {},
  end: () => {},
  id: () => undefined,
  isCurrent: () => true,
  onReplaced: () => () => {},
};
